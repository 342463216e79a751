import { clamp } from "../../base/maths.ts";
import { createAllowance } from "../../base/queue.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import type { BlendIf } from "../../design/records/index.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import type { FlatGroup, FlatLayer, FlatPage, FlatPicture } from "../flat-layers.ts";
import { blendKeys } from "./blend-keys.ts";
import { allLight, blendIfChannels } from "./blend-ranges.ts";
import { ByteWriter } from "./byte-writer.ts";
import type { PackedChannel, PackedPixels, PackTask } from "./pack-pixels.worker.ts";
import { packedAsRuns } from "./unpack.ts";

/** One core stays free for the page, which draws the layers. */
const workers = Math.max(1, (globalThis.navigator?.hardwareConcurrency ?? 2) - 1);

const pool = createWorkerPool<PackTask, PackedPixels>(
  () => new Worker(new URL("./pack-pixels.worker.ts", import.meta.url), { type: "module" }),
  { size: workers, restAfter: 5000 },
);

/** Pixels that may wait for a worker */
const waitingPixels = 60_000_000;

const largestFile = 2 ** 32 - 1;

type Entry =
  | { readonly kind: "picture"; readonly layer: FlatPicture }
  | { readonly kind: "group" | "end"; readonly layer: FlatGroup };

/** Groups stand above their layers, and below them a mark where they end. */
const entriesOf = (layers: readonly FlatLayer[]): Entry[] =>
  layers.flatMap((layer): Entry[] =>
    "children" in layer
      ? [{ kind: "end", layer }, ...entriesOf(layer.children), { kind: "group", layer }]
      : [{ kind: "picture", layer }],
  );

/** A Photoshop document of 8-bit RGB with all layers and groups, and the picture that they make together */
export async function writePsd(page: FlatPage, dpi = 72): Promise<Blob> {
  const { width, height } = page;
  const allowance = createAllowance(waitingPixels);
  const pack = async (shown: DecodedPicture): Promise<PackedPixels> => {
    const picture = await createImageBitmap(shown);
    return allowance.hold(picture.width * picture.height, pool.run({ picture }, [picture]));
  };
  const entries = entriesOf(page.layers);
  const packing: Promise<PackedPixels>[] = [];
  for (const entry of entries) {
    const drawn = entry.kind === "picture" ? await entry.layer.draw() : null;
    if (!drawn) {
      packing.push(Promise.resolve(empty));
      continue;
    }
    const { picture, left, top } = drawn;
    await allowance.room(picture.width * picture.height);
    packing.push(
      pack(picture).then((packed) =>
        packed.width ? { ...packed, left: packed.left + left, top: packed.top + top } : packed,
      ),
    );
  }
  // The workers are busy with the layers while it is drawn.
  const flattened = await packWhole(await page.drawWhole());
  const packed = await Promise.all(packing);
  const records = new ByteWriter();
  // A negative count tells that the flattened picture has transparency.
  records.u16(-entries.length);
  entries.forEach((entry, index) => void writeRecord(records, entry, packed[index]!));
  const pixels = new Blob(packed.flatMap(layerPixels));
  const filling = (records.length + pixels.size) % 2;
  const layers = records.length + pixels.size + filling;

  const head = new ByteWriter();
  head.text("8BPS");
  head.u16(1);
  head.bytes(new Uint8Array(6));
  head.u16(4);
  head.u32(height);
  head.u32(width);
  head.u16(8);
  head.u16(3);
  head.u32(0);
  writeResolution(head, dpi);
  head.u32(layers + 8);
  head.u32(layers);
  const file = new Blob([head.done(), records.done(), pixels, new Uint8Array(filling + 4), ...flattened], {
    type: "image/vnd.adobe.photoshop",
  });
  if (file.size > largestFile) throw new Error("This page is too large for a Photoshop document.");
  return file;
}

/** The flattened picture: the lengths of all rows, channel after channel, then the rows. All workers share in it. */
async function packWhole(page: HTMLCanvasElement): Promise<BlobPart[]> {
  const { height } = page;
  const rows = Math.ceil(height / workers);
  const bands: Promise<PackedPixels>[] = [];
  for (let top = 0; top < height; top += rows) {
    // Bitmaps of the whole page share its pixels; one of a part would copy them.
    const picture = await createImageBitmap(page);
    bands.push(pool.run({ picture, rows: { top, height: Math.min(rows, height - top) } }, [picture]));
  }
  const packed = await Promise.all(bands);
  const inOrder = (part: (channel: PackedChannel) => BlobPart) =>
    [0, 1, 2, 3].flatMap((place) => packed.map(({ channels }) => part(channels[place]!)));
  return [packing, ...inOrder(({ lengths }) => lengths), ...inOrder(({ data }) => data)];
}

/** Stands before the rows. */
const packing = Uint8Array.of(0, packedAsRuns);

/** A layer's channels, each with the lengths of its rows; how solid it is comes first. */
const layerPixels = ({ channels }: PackedPixels): BlobPart[] =>
  layerChannels.flatMap((place) => [packing, channels[place]!.lengths, channels[place]!.data]);
const layerChannels = [3, 0, 1, 2];

/** A layer without pixels: four channels that hold nothing */
const nothing: PackedChannel = { lengths: new Uint8Array(), data: new Blob() };
const empty: PackedPixels = {
  ...{ left: 0, top: 0, width: 0, height: 0 },
  channels: [nothing, nothing, nothing, nothing],
};

function writeResolution(head: ByteWriter, dpi: number): void {
  head.u32(28);
  head.text("8BIM");
  head.u16(1005);
  head.u16(0);
  head.u32(16);
  for (let side = 0; side < 2; side++) {
    head.u32(Math.round(dpi * 65536));
    head.u16(1);
    head.u16(1);
  }
}

const endName = "</Layer group>";
const flags = { hidden: 2, always: 8, noPixels: 16 } as const;

function writeRecord(
  writer: ByteWriter,
  { kind, layer }: Entry,
  { left, top, width, height, channels }: PackedPixels,
): void {
  for (const edge of [top, left, top + height, left + width]) writer.u32(edge);
  writer.u16(channels.length);
  layerChannels.forEach((place, index) => {
    const { lengths, data } = channels[place]!;
    writer.u16(index - 1);
    writer.u32(packing.length + lengths.length + data.size);
  });
  const passes = "children" in layer && !layer.isolated && !layer.blend;
  const blend = passes ? "pass" : blendKeys[layer.blend ?? "normal"];
  writer.text("8BIM");
  writer.text(kind === "end" ? "norm" : blend);
  writer.u8(Math.round(255 * clamp(layer.opacity, 0, 1)));
  writer.u8(layer.clip && kind !== "end" ? 1 : 0);
  writer.u8((layer.hidden ? flags.hidden : 0) + flags.always + (kind === "end" ? flags.noPixels : 0));
  writer.u8(0);
  const extra = new ByteWriter();
  extra.u32(0);
  writeRanges(extra, kind === "end" ? undefined : layer.blendIf);
  writeName(extra, kind === "end" ? endName : layer.name);
  if (kind !== "end" && layer.fillOpacity !== undefined) {
    writeBlock(extra, "iOpa", 4);
    extra.bytes(Uint8Array.of(Math.round(255 * layer.fillOpacity), 0, 0, 0));
  }
  if (kind !== "picture") {
    writeBlock(extra, "lsct", 12);
    extra.u32(kind === "end" ? 3 : layer.collapsed ? 2 : 1);
    extra.text("8BIM");
    extra.text(kind === "end" ? "norm" : blend);
  }
  writer.u32(extra.length);
  writer.bytes(extra.done());
}

/** Blend-if: of all channels together and of each, first the layer's own light, then that of what lies below */
function writeRanges(writer: ByteWriter, blendIf: BlendIf | undefined): void {
  const channels = blendIf ? blendIfChannels : [];
  writer.u32(8 * channels.length);
  for (const channel of channels)
    for (const stops of channel === blendIf?.channel ? [blendIf.self, blendIf.under] : [allLight, allLight])
      writer.bytes(Uint8Array.from(stops, Math.round));
}

function writeBlock(writer: ByteWriter, key: string, length: number): void {
  writer.text("8BIM");
  writer.text(key);
  writer.u32(length);
}

const longestName = 255;

/** Once in plain letters for old programs, once as it is */
function writeName(writer: ByteWriter, name: string): void {
  const short = name.slice(0, longestName);
  const plain = short.replace(/[^ -~]/g, "?");
  writer.u8(plain.length);
  writer.text(plain);
  writer.pad(4);
  const filling = short.length % 2;
  writeBlock(writer, "luni", 4 + 2 * (short.length + filling));
  writer.u32(short.length);
  for (let at = 0; at < short.length; at++) writer.u16(short.charCodeAt(at));
  if (filling) writer.u16(0);
}
