import type { Route } from "./answer.ts";
import { pageFiles } from "./page-files.ts";

const served = /^\/(?:vemble-art|plimsa-stickers)\/[^/]+$/;

/**
 * The library's art, from a folder of its own: its many megabytes are no part of the built page. What the folder
 * lacks is left to the next route.
 */
export function artFiles(folder: string): Route {
  const files = pageFiles(folder);
  return async (address, request) => {
    if (!served.test(address.pathname)) return null;
    const answer = await files(address, request);
    if (answer?.status !== 200) return null;
    return { ...answer, headers: { ...answer.headers, "cache-control": "max-age=86400" } };
  };
}
