import {
  BlobSource,
  BufferTarget,
  Conversion,
  Input,
  MP4,
  Mp4OutputFormat,
  Output,
  QTFF,
  Quality,
  WEBM,
} from 'mediabunny'

interface VideoTarget {
  /** Of width and height. */
  scale: number
  /** In bits a second. */
  bitrate: number
  frameRate: number
}

/** An MP4 copy of the video; nothing where this phone can't make one that keeps both picture and sound. */
export async function reencode(file: File, { scale, bitrate, frameRate }: VideoTarget): Promise<File | undefined> {
  const input = new Input({ source: new BlobSource(file), formats: [MP4, QTFF, WEBM] })
  try {
    if (!(await input.canRead())) return undefined
    const target = new BufferTarget()
    // The encoder takes even sizes only.
    const scaled = (length: number) => 2 * Math.ceil((length * scale) / 2)
    const conversion = await Conversion.init({
      input,
      output: new Output({ format: new Mp4OutputFormat(), target }),
      // An iPhone adds tracks that no other device can read.
      tracks: 'primary',
      showWarnings: false,
      video: async (track) => ({
        // The one codec that every phone plays.
        codec: 'avc',
        width: scaled(await track.getDisplayWidth()),
        height: scaled(await track.getDisplayHeight()),
        fit: 'fill',
        frameRate,
        quality: new Quality({ bitrate }),
      }),
    })
    if (!conversion.isValid || conversion.discardedTracks.length > 0) return undefined
    await conversion.execute()
    return target.buffer ? new File([target.buffer], 'video.mp4', { type: 'video/mp4' }) : undefined
  } finally {
    input.dispose()
  }
}
