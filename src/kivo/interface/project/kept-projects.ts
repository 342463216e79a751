import { desktop } from "../../../bridge/desktop.ts";
import { createDatabase } from "../../../store/database.ts";
import { secondCopies } from "../../../store/second-copies.ts";
import { parseProject } from "../../model/project-file.ts";
import { removeSafetyCopy } from "./safety-copy.ts";

/** Unsaved work that was there at a start, until it is restored or thrown away */
export interface KeptProject {
  readonly id: string;
  readonly name: string;
  readonly text: string;
  /** Milliseconds since 1970 */
  readonly modified: number;
}

const database = createDatabase({
  name: "vemble-kivo",
  version: 1,
  upgrade: (created) => void created.createObjectStore("kept", { keyPath: "id" }),
});

const copies = secondCopies(database, "kivo");

const unread = "Kivo couldn't look for unsaved projects.";

/**
 * The host keeps one safety copy, which the next project would overwrite, so what it has moves into the page's
 * database. When that fails, the copy stays where it is and is offered from there.
 */
export async function findKeptProjects(): Promise<readonly KeptProject[]> {
  const found = await readSafetyCopy().catch(() => null);
  await copies.ready("kept");
  let isMoved = true;
  if (found) {
    isMoved = await database
      .run("kept", "readwrite", unread, (kept) => kept.put(found), "strict")
      .then(
        () => true,
        () => false,
      );
    if (isMoved) {
      copies.keep("kept", found);
      await removeSafetyCopy();
    }
  }
  const all = await database
    .run("kept", "readonly", unread, (kept) => kept.getAll())
    .then(
      (request) => request.result as KeptProject[],
      () => [],
    );
  return [...all, ...(found && !isMoved ? [found] : [])].sort((a, b) => b.modified - a.modified);
}

async function readSafetyCopy(): Promise<KeptProject | null> {
  const copy = await desktop().kivo?.autosaveRead();
  if (!copy) return null;
  const { id, name } = parseProject(copy.text);
  return { id: `${id} ${copy.modified}`, name, ...copy };
}

export async function forgetKeptProject({ id }: KeptProject): Promise<void> {
  await copies.forget("kept", id);
  await database.run("kept", "readwrite", unread, (kept) => void kept.delete(id));
}
