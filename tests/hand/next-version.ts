import { cpSync, mkdirSync, mkdtempSync, readFileSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";

export interface NextVersion {
  readonly folder: string;
  /** What an installer does, as a script: it waits until the old version has ended, and opens the new one. */
  readonly installer: string;
}

/** The built studio as a later version, in a folder of its own. */
export function makeNextVersion(version: string, note: string): NextVersion {
  const folder = mkdtempSync(join(tmpdir(), "vemble-next-"));
  cpSync("dist", join(folder, "dist"), { recursive: true });
  // Only a studio beside its sources lets itself be driven.
  mkdirSync(join(folder, "src/host"), { recursive: true });
  for (const name of ["art", "node_modules"]) symlinkSync(resolve(name), join(folder, name));
  const main = join(folder, "dist/host/main.js");
  writeFileSync(
    main,
    readFileSync(main, "utf8").replace(/^var version = .*/m, `var version = "${version}";`),
  );
  writeFileSync(join(folder, `dist/page/notes/${version}.txt`), note);
  const installer = [
    "#!/bin/sh",
    'case "$*" in *--force-run*) ;; *) exit ;; esac',
    "while kill -0 $PPID 2>/dev/null; do sleep 0.1; done",
    `exec "${process.execPath}" "${main}"`,
    "",
  ].join("\n");
  return { folder, installer };
}
