/*
 * Keeps the export rows in storage as JSON and brings them back as complete rows, with at least
 * one in the list.
 */
import { newID } from "../../base/id.ts";
import { readStoredJson, writeStoredJson } from "../../base/stored-json.ts";
import type { ExportRow } from "../../formats/export/job.ts";
import { exportFormats, newExportRow } from "../../formats/export/rows.ts";

const key = "plimsa-vemble-export-rows-v1";

/** The formats of the last export, so that the next one needs no choosing. */
export function readExportRows(): readonly ExportRow[] {
  const stored = readStoredJson<unknown>(key, []);
  // Entries that are null or of an unknown format drop out. Defaults lie beneath the stored
  // fields, and ids are made anew on each read.
  const rows = (Array.isArray(stored) ? (stored as Partial<ExportRow>[]) : [])
    .filter((row) => exportFormats.some(({ id }) => id === row?.format))
    .map((row) => ({ ...newExportRow(row.format, row.scale), ...row, id: newID() }));
  return rows.length ? rows : [newExportRow()];
}

export const storeExportRows = (rows: readonly ExportRow[]): boolean => writeStoredJson(key, rows);
