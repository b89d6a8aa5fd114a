/*
 * Opens the camera and copies its picture to a canvas again and again, with a pause of 100 ms,
 * until a decoded text is accepted or the signal aborts. The camera is released however the loop
 * ends.
 */
import decodeQR from 'qr/decode.js';

/** Shows the camera in `video`, and reads codes until one is accepted. Resolves with its text. */
export async function scanCode(
  video: HTMLVideoElement,
  signal: AbortSignal,
  isMeant: (text: string) => boolean,
): Promise<string> {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment' },
  });
  try {
    // The signal may have been aborted while the browser asked for permission. The check stands
    // inside the `try`, so that the stream which has just been opened is stopped too.
    signal.throwIfAborted();
    video.srcObject = stream;
    await video.play();
    const canvas = document.createElement('canvas');
    const context = canvas.getContext('2d', { willReadFrequently: true });
    for (;;) {
      signal.throwIfAborted();
      canvas.width = video.videoWidth;
      canvas.height = video.videoHeight;
      context?.drawImage(video, 0, 0);
      const text = context && codeIn(context);
      if (text && isMeant(text)) return text;
      await new Promise((next) => setTimeout(next, 100));
    }
  } finally {
    for (const track of stream.getTracks()) track.stop();
  }
}

function codeIn(context: CanvasRenderingContext2D): string {
  const { height, width } = context.canvas;
  try {
    return decodeQR(context.getImageData(0, 0, width, height));
  } catch {
    return ''; // this picture has no code
  }
}
