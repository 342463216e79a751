import { type UnzipFileInfo, unzip, type ZipOptions, zip } from "fflate";

/** Bytes that the files of a ZIP archive may have together when unpacked */
const mostUnpacked = 2 ** 31;

export type ZipEntries = ReadonlyMap<string, Uint8Array<ArrayBuffer>>;

/**
 * The files of an archive by their paths. What it says of their sizes is checked beforehand, and no file gets more
 * room than it said. Fails when the archive can't be read.
 */
export async function readZip(file: Blob): Promise<ZipEntries> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  let size = 0;
  const filter = ({ originalSize, name }: UnzipFileInfo): boolean => {
    size += originalSize;
    return size <= mostUnpacked && !name.endsWith("/");
  };
  const entries = await new Promise<Record<string, Uint8Array>>((resolve, reject) =>
    unzip(bytes, { filter }, (error, found) => (error ? reject(error) : resolve(found))),
  );
  if (size > mostUnpacked) throw new Error("This file holds more than Vemble can unpack.");
  return new Map(Object.entries(entries) as [string, Uint8Array<ArrayBuffer>][]);
}

export interface ZipEntry {
  readonly path: string;
  readonly content: string | Blob;
  /** As it is, which some formats want of their first file */
  readonly stored?: boolean;
}

export async function writeZip(entries: readonly ZipEntry[], type: string): Promise<Blob> {
  const files: Record<string, [Uint8Array, ZipOptions]> = {};
  for (const { path, content, stored } of entries)
    files[path] = [new Uint8Array(await new Blob([content]).arrayBuffer()), { level: stored ? 0 : 1 }];
  const bytes = await new Promise<Uint8Array>((resolve, reject) =>
    zip(files, (error, data) => (error ? reject(error) : resolve(data))),
  );
  return new Blob([bytes as Uint8Array<ArrayBuffer>], { type });
}
