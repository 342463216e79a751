import type { Input } from "mediabunny";
import { RangeReader } from "../bytes/range-reader.ts";

/** Opens what our own readers can't: WebM and Matroska, MP4 in fragments, and the many formats of sound. */
export async function openForeign(url: string): Promise<Input | null> {
  const reader = new RangeReader(url);
  if (!(await reader.init())) return null;
  const { ALL_FORMATS, CustomSource, Input } = await import("mediabunny");
  const input = new Input({
    formats: ALL_FORMATS,
    source: new CustomSource({
      getSize: () => reader.size,
      read: (start, end) => reader.exact(start, end - start),
      prefetchProfile: "network",
    }),
  });
  if (await input.canRead().catch(() => false)) return input;
  input.dispose();
  return null;
}

/**
 * Seconds at which the first picture of a Matroska file lies: sound of a coder's run-in pushes it behind the file's
 * start. In other formats each track has a clock of its own.
 */
export async function clockStart(input: Input): Promise<number> {
  const { name } = await input.getFormat();
  const pictures = /matroska|webm/i.test(name) ? await input.getPrimaryVideoTrack() : null;
  return pictures ? pictures.getFirstTimestamp() : 0;
}
