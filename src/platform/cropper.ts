import Cropper from 'cropperjs'

const CORNERS = ['ne', 'nw', 'se', 'sw']

const template = `<cropper-canvas style="height: 100%">
  <cropper-image scalable translatable></cropper-image>
  <cropper-shade></cropper-shade>
  <cropper-selection aspect-ratio="1" initial-coverage="1" movable resizable outlined precise theme-color="#fff">
    <cropper-grid covered aria-hidden="true"></cropper-grid>
    <cropper-handle action="move" plain></cropper-handle>
    ${CORNERS.map((corner) => `<cropper-handle action="${corner}-resize" theme-color="#fff"></cropper-handle>`).join('')}
  </cropper-selection>
</cropper-canvas>`

/** In px: between its corners, a smaller frame could no longer be taken hold of. */
const SMALLEST_FRAME = 132

const within = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/** Shows the picture in the container, under a square frame. Rejects if the file is no readable picture. */
export async function frameSquare(file: File, container: HTMLElement) {
  const source = Object.assign(new Image(), { src: URL.createObjectURL(file), alt: file.name })
  const cropper = new Cropper(source, { container, template })
  const [picture, frame] = [cropper.getCropperImage(), cropper.getCropperSelection()]
  try {
    if (!picture || !frame) throw new Error('The cropper could not be built')
    await picture.$ready()
  } finally {
    URL.revokeObjectURL(source.src)
  }

  const canvas = cropper.getCropperCanvas() ?? container

  // The frame stays on the picture, and slides along its edge.
  frame.addEventListener('change', (event) => {
    const { x, y, width } = (event as CustomEvent<{ x: number; y: number; width: number }>).detail
    const [outer, inner] = [canvas.getBoundingClientRect(), picture.getBoundingClientRect()]
    const most = Math.min(inner.width, inner.height)
    const size = within(width, Math.min(SMALLEST_FRAME, most), most)
    const left = within(x, inner.left - outer.left, inner.right - outer.left - size)
    const top = within(y, inner.top - outer.top, inner.bottom - outer.top - size)
    if (Math.hypot(left - x, top - y, size - width) < 0.01) return
    event.preventDefault()
    frame.$change(left, top, size, size)
  })

  // Two fingers move and shrink the picture, which goes on covering the frame.
  canvas.addEventListener('action', () => {
    const hole = frame.getBoundingClientRect()
    const { width, height } = picture.getBoundingClientRect()
    picture.$scale(Math.max(1, hole.width / width, hole.height / height))
    const { left, top, right, bottom } = picture.getBoundingClientRect()
    picture.$move(within(0, hole.right - right, hole.left - left), within(0, hole.bottom - bottom, hole.top - top))
  })

  /** What is framed, as a PNG with sides of that many pixels, under the picture's own name. */
  return async (side: number) => {
    const canvas = await frame.$toCanvas({ width: side, height: side })
    const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
    // iOS caps the memory of all canvases together, and frees it late.
    canvas.width = 0
    if (!png) throw new Error('The canvas could not be exported')
    return new File([png], file.name, { type: png.type })
  }
}
