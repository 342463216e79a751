/**
 * Turns a byte count into text in binary units: 1536 bytes read "2 KB", an unknown size a dash.
 */
const megabyte = 2 ** 20;
const gigabyte = 2 ** 30;

export function formatBytes(bytes: number | null | undefined): string {
  if (bytes === null || bytes === undefined) return "—";
  if (bytes < megabyte) return `${Math.max(0, Math.round(bytes / 1024))} KB`;
  if (bytes < gigabyte) return `${(bytes / megabyte).toFixed(1)} MB`;
  return `${(bytes / gigabyte).toFixed(2)} GB`;
}
