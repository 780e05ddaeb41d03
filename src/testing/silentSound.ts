/**
 * Builds a mono WAV file in memory, a 44-byte header followed by one byte per sample, and returns
 * an object URL for it.
 */
const RATE = 8000;

/** Returns the address of a silent sound file. A video element can play it. */
export function createSilentSound(seconds: number): string {
  const length = Math.round(seconds * RATE);
  const header = new DataView(new ArrayBuffer(44));
  const write = (at: number, text: string) =>
    [...text].forEach((letter, index) => {
      header.setUint8(at + index, letter.charCodeAt(0));
    });
  write(0, 'RIFF');
  // This size leaves out the first 8 bytes, so one second gives 36 + 8000 = 8036.
  header.setUint32(4, 36 + length, true);
  write(8, 'WAVEfmt ');
  header.setUint32(16, 16, true);
  header.setUint16(20, 1, true);
  header.setUint16(22, 1, true);
  header.setUint32(24, RATE, true);
  header.setUint32(28, RATE, true);
  header.setUint16(32, 1, true);
  header.setUint16(34, 8, true);
  write(36, 'data');
  header.setUint32(40, length, true);
  return URL.createObjectURL(new Blob([header, new Uint8Array(length).fill(128)], { type: 'audio/wav' }));
}
