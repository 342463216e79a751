/** " 46%", or nothing while it isn't known */
export const progressText = (progress: number | null): string =>
  progress === null ? "" : ` ${Math.round(progress * 100)}%`;

export const megabytes = (bytes: number | null | undefined): string =>
  bytes ? `${Math.round(bytes / 1024 / 1024)} MB` : "";

export function ago(time: number, now = Date.now()): string {
  const minutes = Math.round((now - time) / 60_000);
  if (minutes < 1) return "just now";
  if (minutes < 60) return `${minutes} min ago`;
  if (minutes < 1440) return `${Math.round(minutes / 60)} h ago`;
  return new Date(time).toLocaleDateString();
}
