type Entry = readonly [tag: number, type: 2 | 3 | 4 | 5, value: string | number | readonly [number, number]];

export interface SampleRaw {
  readonly orientation?: number;
  /** JPEG files, the first with its own directory as cameras do it */
  readonly previews: readonly Uint8Array[];
  readonly width?: number;
  readonly height?: number;
}

/** A small camera RAW file for tests: the directories of a real one, with these previews behind them. */
export function sampleRaw({ orientation = 1, previews, width, height }: SampleRaw): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(2000 + previews.reduce((sum, { length }) => sum + length + 64, 0));
  const data = new DataView(bytes.buffer);
  let free = 1000;

  const directory = (at: number, entries: readonly Entry[], next = 0): void => {
    data.setUint16(at, entries.length, true);
    entries.forEach(([tag, type, value], index) => {
      const entry = at + 2 + 12 * index;
      data.setUint16(entry, tag, true);
      data.setUint16(entry + 2, type, true);
      data.setUint32(entry + 4, typeof value === "string" ? value.length + 1 : 1, true);
      if (typeof value === "number") {
        if (type === 3) data.setUint16(entry + 8, value, true);
        else data.setUint32(entry + 8, value, true);
        return;
      }
      data.setUint32(entry + 8, free, true);
      if (typeof value === "string") new TextEncoder().encodeInto(value, bytes.subarray(free));
      else value.forEach((part, place) => void data.setUint32(free + 4 * place, part, true));
      free += 64;
    });
    data.setUint32(at + 2 + 12 * entries.length, next, true);
  };

  let at = 2000;
  const places = previews.map((preview) => {
    bytes.set(preview, at);
    const place = at;
    at += preview.length + 64;
    return place;
  });
  data.setUint16(0, 0x4949);
  data.setUint16(2, 42, true);
  data.setUint32(4, 8, true);
  directory(
    8,
    [
      [0x10f, 2, "Halden"],
      [0x110, 2, "Halden 61"],
      [0x112, 3, orientation],
      [0x8769, 4, 300],
    ],
    600,
  );
  directory(300, [
    [0x829a, 5, [1, 250]],
    [0x829d, 5, [18, 10]],
    [0x8827, 3, 100],
    [0x9003, 2, "2026:05:04 03:02:01"],
    [0x920a, 5, [500, 10]],
    ...(width && height
      ? ([
          [0xa002, 4, width],
          [0xa003, 4, height],
        ] as const)
      : []),
    [0xa434, 2, "50 mm ƒ/1.8".replace("ƒ", "f")],
  ]);
  directory(600, [
    [0x103, 3, 6],
    [0x201, 4, places[0] ?? 0],
    [0x202, 4, previews[0]?.length ?? 0],
  ]);
  return bytes;
}
