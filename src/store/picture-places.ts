import { createPassingMap } from "../base/passing-map.ts";
import type { ByteRange } from "../bridge/records.ts";
import type { PictureRef } from "../design/records/index.ts";

/** Where a file of the user's holds a picture as it is: the host copies it from there, as long as it really does. */
export interface PlaceOnDisk extends ByteRange {
  readonly path: string;
  readonly crc: number;
}

const hours = 3_600_000;
const places = createPassingMap<PlaceOnDisk>(4000, 6 * hours);

export const rememberPlace = (reference: PictureRef, place: PlaceOnDisk): void =>
  places.set(reference, place);

export const placeOnDisk = (reference: PictureRef): PlaceOnDisk | undefined => places.get(reference);
