import { errorText, wasStopped } from "../../base/error-text.ts";
import { createEditor, type Editor } from "../../canvas/editor/editor.ts";
import type { EditorSession } from "../../canvas/editor/session.ts";
import { findArtboard, findLayers, withDescendants } from "../../design/operations/find.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import type { Workspace } from "../workspace.ts";
import { selectionOf, selectLayers } from "./selection.ts";

export interface Changed {
  readonly doc: Design;
  /** To be selected, unless the user has meanwhile selected something else */
  readonly ids?: readonly string[];
}

/** Lays a finished piece of work into a design. */
export type Change = (newest: Design) => Changed;

interface LateWork {
  /** Else the artboard of the selection */
  readonly boardID?: string;
  /** The layers that the work reads, with all below them */
  readonly ids: readonly string[];
  /** What of these layers the work depends on, as texts; without it nothing of them may change meanwhile */
  reads?(layer: Layer): string;
  /** Results of one key that follow each other soon are one undo step. */
  readonly mergeKey?: string;
  /** Once it is aborted, nothing of the work gets into the design. */
  readonly signal?: AbortSignal | undefined;
  /** For an error without a sentence of its own */
  readonly failure: string;
  /** Null: there is nothing to change, and the user knows why. */
  make(design: Design, board: Artboard): Promise<Change | null>;
}

const attempts = 4;

/** The workspace that shows, by the session of its tab */
const shown = new WeakMap<EditorSession, Workspace>();

export function takeLateWork(workspace: Workspace): () => void {
  const { session } = workspace.host;
  shown.set(session, workspace);
  return () => void shown.delete(session);
}

interface Landing {
  readonly editor: Editor;
  /** What was laid into it is to be kept. */
  keep(): void;
}

/**
 * Where finished work goes. The user may have gone to another tab meanwhile: then it goes into the design behind, or
 * into the workspace that shows it again. Null once the tab is closed.
 */
async function landingOf(workspace: Workspace): Promise<Landing | null> {
  const { host, callbacks } = workspace;
  let place = workspace;
  await boardFree(place);
  while (place.memory.get().ended) {
    const again = shown.get(host.session);
    if (!again) {
      const { newest, notify, onChange } = callbacks();
      const tab = newest();
      if (!tab) return null;
      const editor = createEditor({ initial: tab.doc, title: tab.title, session: host.session, notify });
      const keep = () => {
        onChange(editor.history.doc, tab.title);
        editor.dispose();
      };
      return { editor, keep };
    }
    place = again;
    await boardFree(place);
  }
  return { editor: place.editor, keep: () => undefined };
}

/**
 * The way of every command that takes its time. The result goes into the newest design, so whatever is done meanwhile
 * stays; when the layers that were read have changed, the work is done again. True when the design was changed.
 */
export async function changeLater(
  workspace: Workspace,
  { boardID = selectionOf(workspace.editor).boardID, ids, reads, mergeKey, signal, failure, make }: LateWork,
): Promise<boolean> {
  const { memory } = workspace;
  let { editor } = workspace;
  const { sel } = editor.state.get();
  try {
    for (let attempt = 0; attempt < attempts; attempt += 1) {
      const design = editor.history.doc;
      const board = findArtboard(design, boardID);
      const read = readLayers(board, ids);
      if (!board || findLayers(board.layers, ids).length < new Set(ids).size) return false;
      const change = await make(design, board);
      if (!change) return false;
      const landing = await landingOf(workspace);
      if (!landing || signal?.aborted) return false;
      ({ editor } = landing);
      const newest = editor.history.doc;
      if (!isSame(read, readLayers(findArtboard(newest, boardID), ids), reads)) continue;
      const changed = change(newest);
      editor.commit(changed.doc, mergeKey);
      if (changed.ids && editor.state.get().sel === sel) selectLayers(editor, boardID, changed.ids);
      landing.keep();
      return true;
    }
    editor.notify(failure);
  } catch (error) {
    if (!memory.get().ended && !signal?.aborted && !wasStopped(error))
      editor.notify(errorText(error, failure));
  }
  return false;
}

/**
 * For files and pictures that were on their way for a while: lays them into the newest state of the design that they are
 * for, also behind another tab. `lay` must not wait: that tab may be shown again. False once it is closed.
 */
export async function layInto(workspace: Workspace, lay: (editor: Editor) => void): Promise<boolean> {
  const landing = await landingOf(workspace);
  if (!landing) return false;
  lay(landing.editor);
  landing.keep();
  return true;
}

/** Settles once nothing runs that would draw over a change: no drag, and no dialog that tries something out. */
async function boardFree({ editor, memory }: Workspace): Promise<void> {
  do {
    await trialEnd(editor);
    await memory.get().pointerFree;
  } while (editor.state.get().tryingOut);
}

const trialEnd = ({ state }: Editor): Promise<void> =>
  new Promise((resolve) => {
    const look = () => {
      if (state.get().tryingOut) return;
      end();
      resolve();
    };
    const end = state.subscribe(look);
    look();
  });

/** False when the workspace is gone. */
export async function handsFree(workspace: Workspace): Promise<boolean> {
  await boardFree(workspace);
  return !workspace.memory.get().ended;
}

/** The same for what the user waited for: she is told when it came too late. */
export async function arrived(workspace: Workspace, name?: string): Promise<boolean> {
  const isFree = await handsFree(workspace);
  if (!isFree && name)
    workspace.editor.notify(`${name} arrived after you had left its design. Add it again there.`);
  return isFree;
}

function readLayers(board: Artboard | undefined, ids: readonly string[]): readonly Layer[] {
  return board ? findLayers(board.layers, withDescendants(board.layers, ids)) : [];
}

const isSame = (before: readonly Layer[], now: readonly Layer[], reads: LateWork["reads"]): boolean =>
  before.length === now.length &&
  before.every((layer, place) => layer === now[place] || (reads && reads(layer) === reads(now[place]!)));
