import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Machine } from "../machine.ts";
import { atomicWrite } from "./atomic-write.ts";

const head = `<?xml version="1.0" encoding="UTF-8"?>
<xbel version="1.0"
      xmlns:bookmark="http://www.freedesktop.org/standards/desktop-bookmarks"
      xmlns:mime="http://www.freedesktop.org/standards/shared-mime-info"
>
`;

/** Adds a design to the recent documents of a Linux desktop; a failure is no reason to trouble anyone. */
export async function addToRecentDocuments({ platform, environment, home }: Machine, path: string) {
  if (platform !== "linux") return;
  const folder = environment.XDG_DATA_HOME || join(home, ".local", "share");
  const file = join(folder, "recently-used.xbel");
  const text = await readFile(file, "utf8").catch(() => `${head}</xbel>\n`);
  await atomicWrite(file, withRecent(text, path, new Date()), { makeFolder: true }).catch(() => undefined);
}

/** The list with the file as its newest entry; a text that isn't such a list stays as it is. */
function withRecent(list: string, path: string, time: Date): string {
  const end = list.lastIndexOf("</xbel>");
  if (end < 0) return list;
  const address = pathToFileURL(path).href.replaceAll("&", "&amp;").replaceAll("'", "%27");
  const now = time.toISOString();
  const others = list
    .slice(0, end)
    .replace(/ *<bookmark href="([^"]*)"[\s\S]*?<\/bookmark>\n?/g, (entry, href) =>
      href === address ? "" : entry,
    );
  return `${others}  <bookmark href="${address}" added="${now}" modified="${now}" visited="${now}">
    <info>
      <metadata owner="http://freedesktop.org">
        <mime:mime-type type="application/x-vemble"/>
        <bookmark:applications>
          <bookmark:application name="Vemble" exec="&apos;vemble %u&apos;" modified="${now}" count="1"/>
        </bookmark:applications>
      </metadata>
    </info>
  </bookmark>
${list.slice(end)}`;
}
