// Finds the QR code in a picture of the camera: by the browser itself where it can, else by a library that is fetched then.

/** Chromium on phones has it; TypeScript does not know it. */
interface BrowserDetector {
  detect(frame: HTMLVideoElement): Promise<{ rawValue: string }[]>;
}
interface BrowserDetectorClass {
  new (options: { formats: string[] }): BrowserDetector;
  getSupportedFormats(): Promise<string[]>;
}

/** Resolves to the code's text, or to null when there is none in the picture. */
type QrReader = (frame: HTMLVideoElement) => Promise<string | null>;

/** Pixels of the longer side: enough for a code that fills a third of the picture. */
const LARGEST_SIDE = 1280;

export async function createQrReader(): Promise<QrReader> {
  const { BarcodeDetector } = globalThis as { BarcodeDetector?: BrowserDetectorClass };
  const formats = await BarcodeDetector?.getSupportedFormats();
  if (!BarcodeDetector || !formats?.includes('qr_code')) return createLibraryReader();
  const detector = new BarcodeDetector({ formats: ['qr_code'] });
  let library: QrReader | undefined;
  return async (frame) => {
    try {
      return (await detector.detect(frame))[0]?.rawValue ?? null;
    } catch {
      // Some phones say that they can, but lack the service behind it.
      library ??= await createLibraryReader();
      return library(frame);
    }
  };
}

async function createLibraryReader(): Promise<QrReader> {
  const { decodeQR } = await import('qr/decode.js');
  const canvas = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
  return async (frame) => {
    const { videoWidth, videoHeight } = frame;
    const scale = Math.min(1, LARGEST_SIDE / Math.max(videoWidth, videoHeight));
    const width = Math.round(videoWidth * scale);
    const height = Math.round(videoHeight * scale);
    canvas.canvas.width = width;
    canvas.canvas.height = height;
    canvas.drawImage(frame, 0, 0, width, height);
    try {
      return decodeQR(canvas.getImageData(0, 0, width, height));
    } catch {
      // Its way to say that there is no code.
      return null;
    }
  };
}
