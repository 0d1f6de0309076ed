export interface Size {
  width: number
  height: number
}

interface Redrawing {
  /** The size of the result, from that of the picture. */
  resize(original: Size): Size
  /** From 0 to 1. */
  quality: number
  /** Draws over the picture. */
  paint?(pen: CanvasRenderingContext2D, original: Size): void
}

/** A JPEG copy of the picture, upright as the camera meant it. Rejects if the file is no readable picture. */
export async function redraw(file: File, { resize, quality, paint }: Redrawing): Promise<File> {
  const picture = await createImageBitmap(file)
  const canvas = document.createElement('canvas')
  try {
    const { width, height } = Object.assign(canvas, resize(picture))
    const pen = canvas.getContext('2d')
    if (!pen) throw new Error('There is no memory for a canvas')
    // JPEG would turn what is transparent black.
    pen.fillStyle = '#fff'
    pen.fillRect(0, 0, width, height)
    pen.imageSmoothingQuality = 'high'
    pen.drawImage(picture, 0, 0, width, height)
    paint?.(pen, picture)
    const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
    if (!jpeg) throw new Error('The canvas could not be exported')
    return new File([jpeg], file.name.replace(/(\.[^.]*)?$/, '.jpg'), { type: jpeg.type })
  } finally {
    // iOS caps the memory of all canvases together, and frees it late.
    picture.close()
    canvas.width = 0
  }
}

export async function loadSvg(text: string): Promise<CanvasImageSource> {
  const image = new Image()
  image.src = `data:image/svg+xml,${encodeURIComponent(text)}`
  await image.decode()
  return image
}

export function canLoadPicture(address: string) {
  return new Promise<boolean>((resolve) => {
    Object.assign(new Image(), { onload: () => resolve(true), onerror: () => resolve(false), src: address })
  })
}
