import type { PhotoRecord } from "./photo-record.ts";

/** A photo for tests: nothing was done to it yet. */
export const samplePhoto = (fields: Partial<PhotoRecord> = {}): PhotoRecord => ({
  id: "photo",
  name: "Shore.jpg",
  added: 1,
  size: 9,
  width: 3000,
  height: 2000,
  mime: "image/jpeg",
  thumb: "",
  rating: 0,
  flag: null,
  label: null,
  keywords: [],
  collections: [],
  exif: {},
  ...fields,
});
