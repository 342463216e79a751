import { buffer } from "node:stream/consumers";
import { pipeline } from "node:stream/promises";
import type { Plugin } from "vite";
import { inRange } from "../../src/host/byte-ranges.ts";
import { openDiskBlob } from "../../src/host/files/disk-blob.ts";
import { mediaFiles } from "../../src/host/handlers/media-files.ts";
import { type FilmName, frameOf, judgeFilm, makeFilm } from "./films.ts";

/**
 * Hands out media to pages under test as the host does. Below `/films/` it makes those of `films.ts`, shows their frames
 * as another program sees them, and has films of ours judged by it.
 */
export const serveMedia = (): Plugin => ({
  name: "serve-media",
  configureServer({ middlewares }) {
    middlewares.use(async (request, response, next) => {
      const [, room, task, name, seconds] = (request.url ?? "/").split("/");
      if (room === "films") {
        if (task === "make") response.end(await makeFilm(name as FilmName));
        else if (task === "frame") response.end(await frameOf(name as FilmName, Number(seconds)));
        else response.end(JSON.stringify(await judgeFilm(await buffer(request))));
        return;
      }
      const found = await mediaFiles(new URL(request.url ?? "/", "http://host"), request);
      if (!found) return next();
      const { status, headers, body } = inRange(found, request.headers.range);
      const size = body instanceof Blob ? body.size : 0;
      const policy = { "cross-origin-resource-policy": "same-origin" };
      response.writeHead(status, { ...headers, ...policy, "content-length": size });
      const stream = request.method !== "HEAD" && body instanceof Blob ? await openDiskBlob(body) : null;
      // Who asks may have enough before the end.
      if (stream) await pipeline(stream, response).catch(() => undefined);
      else response.end();
    });
  },
});
