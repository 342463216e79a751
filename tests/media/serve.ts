import type { Plugin } from "vite";
import { inRange } from "../../src/host/byte-ranges.ts";
import { openDiskBlob } from "../../src/host/files/disk-blob.ts";
import { mediaFiles } from "../../src/host/handlers/media-files.ts";
import { type FilmName, makeFilm } from "./films.ts";

const makeRoute = "/made-films/";

/** Hands out media to pages under test as the host does, and makes the films of `films.ts`. */
export const serveMedia = (): Plugin => ({
  name: "serve-media",
  configureServer({ middlewares }) {
    middlewares.use(async (request, response, next) => {
      if (request.url?.startsWith(makeRoute)) {
        response.end(await makeFilm(request.url.slice(makeRoute.length) as FilmName));
        return;
      }
      const found = await mediaFiles(new URL(request.url ?? "/", "http://host"), request);
      if (!found) return next();
      const { status, headers, body } = inRange(found, request.headers.range);
      const size = body instanceof Blob ? body.size : 0;
      const policy = { "cross-origin-resource-policy": "same-origin" };
      response.writeHead(status, { ...headers, ...policy, "content-length": size });
      const stream = request.method !== "HEAD" && body instanceof Blob ? await openDiskBlob(body) : null;
      if (stream) stream.pipe(response);
      else response.end();
    });
  },
});
