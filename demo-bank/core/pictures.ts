import { randomInt } from 'node:crypto';
import { crc32, deflateSync } from 'node:zlib';

type Colour = readonly [red: number, green: number, blue: number, opacity?: number];

/** A PNG whose every point is asked for; a colour may let the background through. */
export function png(width: number, height: number, paint: (x: number, y: number) => Colour): Uint8Array<ArrayBuffer> {
  const points = Buffer.alloc((width * 4 + 1) * height);
  for (let y = 0, at = 0; y < height; y++) {
    at++; // each row begins with its filter: none
    for (let x = 0; x < width; x++) {
      const [red, green, blue, opacity = 1] = paint(x, y);
      for (const value of [red, green, blue, opacity * 255]) points[at++] = Math.round(value);
    }
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 6], 8); // eight bits for each of red, green, blue and opacity
  const chunk = (name: string, content: Buffer) => {
    const body = Buffer.concat([Buffer.from(name), content]);
    const around = Buffer.alloc(8);
    around.writeUInt32BE(content.length, 0);
    around.writeUInt32BE(crc32(body), 4);
    return Buffer.concat([around.subarray(0, 4), body, around.subarray(4)]);
  };
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  return Uint8Array.from(
    Buffer.concat([
      signature,
      chunk('IHDR', header),
      chunk('IDAT', deflateSync(points)),
      chunk('IEND', Buffer.alloc(0)),
    ]),
  );
}

/** Rows of three points each, from the top. */
const digits = ['755557', '262227', '717447', '717117', '555711', '747117', '747557', '711111', '757557', '757117'].map(
  (rows) => [...rows].map((row) => Number(row)),
);

/** Slanted digits between crossing lines. */
export function captchaPicture(text: string): Uint8Array<ArrayBuffer> {
  const [scale, width, height] = [8, 180, 64];
  const lines = Array.from({ length: 4 }, () => ({ from: randomInt(height), to: randomInt(height) }));
  const shifts = [...text].map(() => randomInt(-4, 5));
  return png(width, height, (x, y) => {
    const line = lines.some(({ from, to }) => Math.abs(from + ((to - from) * x) / width - y) < 0.8);
    const left = x - 14 + (y - height / 2) / 5;
    const place = Math.floor(left / 32);
    const row = Math.floor((y - 8 - (shifts[place] ?? 0)) / scale);
    const column = Math.floor((left - place * 32) / scale);
    const ink = column < 3 && ((digits[Number(text[place])]?.[row] ?? 0) >> (2 - column)) & 1;
    // The lines are paler: one through the middle of a 0 must not make it an 8.
    return ink ? [70, 84, 120] : line ? [158, 169, 196] : [238, 241, 247];
  });
}
