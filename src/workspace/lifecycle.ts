import { isTextField } from "../base/text-field.ts";
import { singleLayer } from "../canvas/editor/selectors.ts";
import type { EditorSession } from "../canvas/editor/session.ts";
import { keepCropFrame } from "../canvas/tools/crop-canvas/crop-frame.ts";
import { keymap } from "../commands/keys/keymap.ts";
import type { Design } from "../design/records/index.ts";
import { isSameWork, markOwnChange } from "../design/same-work.ts";
import { fetchMissingCovers } from "../library/books/book-actions.ts";
import { onFontsChanged } from "../render/text/fonts/font-changes.ts";
import { refitTexts } from "../render/text/refit-texts.ts";
import { account } from "../service/account.ts";
import { hasService } from "../service/api/request.ts";
import { brushOf } from "../store/brush-library.ts";
import { listenToClipboard } from "./commands/clipboard/clipboard-events.ts";
import { buildEditorMenus } from "./commands/editor-commands.ts";
import { listenToEditorKeys } from "./commands/keys/keyboard.ts";
import { takeLateWork } from "./commands/late.ts";
import { keepLibraryEdits } from "./commands/library-edits.ts";
import { keepMemory } from "./commands/memory.ts";
import { watchFloatingSelection } from "./commands/pixels/floating-selection.ts";
import type { Workspace } from "./workspace.ts";

type Task = (workspace: Workspace) => (() => void) | undefined;

/** Everything that runs beside the components while a workspace is mounted. */
export function startWorkspace(workspace: Workspace): () => void {
  const ends = tasks.map((start) => start(workspace));
  return () => {
    for (const end of ends) end?.();
    workspace.editor.dispose();
  };
}

const tasks: readonly Task[] = [
  reportChanges,
  offerMenus,
  listenToEditorKeys,
  listenToClipboard,
  ({ memory }) => keepMemory(memory),
  takeLateWork,
  watchFloatingSelection,
  ({ editor }) => keepCropFrame(editor),
  measureTextsAnew,
  compareWithOriginal,
  keepVersions,
  keepLibraryEdits,
  readOwnBrushes,
  fetchCoversAgain,
];

/** Live designs too, so that the shell's copy is never behind the screen. */
function reportChanges({ editor, callbacks }: Workspace): () => void {
  let { doc, title, unfinished } = editor.state.get();
  callbacks().onChange(doc, title);
  return editor.state.subscribe(() => {
    const next = editor.state.get();
    if (next.doc === doc && next.title === title && next.unfinished === unfinished) return;
    ({ doc, title, unfinished } = next);
    callbacks().onChange(unfinished?.in(doc) ?? doc, title);
  });
}

function offerMenus(workspace: Workspace): () => void {
  const offer = () => workspace.host.onMenus(() => buildEditorMenus(workspace));
  offer();
  const ends = [workspace.editor.state, keymap].map((store) => store.subscribe(offer));
  return () => {
    for (const end of ends) end();
  };
}

/** The user's own brush comes from the local store: asked for at the first stroke, it would come too late for it. */
function readOwnBrushes({ editor }: Workspace): undefined {
  brushOf(editor.state.get().options.brushID);
}

/** Covers of books that couldn't be had when the design was made, as soon as the service answers somebody */
function fetchCoversAgain({ editor }: Workspace): (() => void) | undefined {
  if (!hasService()) return undefined;
  let asked: string | null = null;
  const look = () => {
    const { handle, offline } = account.get();
    const reached = offline ? null : handle;
    if (reached && reached !== asked) void fetchMissingCovers(editor);
    asked = reached;
  };
  look();
  return account.subscribe(look);
}

/** Letters of a font that came late take another room than those of its stand-in. */
function measureTextsAnew({ editor }: Workspace): () => void {
  let ended = false;
  const measure = async (families: ReadonlySet<string>) => {
    const refit = await refitTexts(editor.history.doc, families);
    if (ended) return;
    const { doc } = editor.history;
    editor.live(markOwnChange(doc, refit(doc)));
    editor.patch({ imagesTick: editor.state.get().imagesTick + 1 });
  };
  const stop = onFontsChanged((families) => void measure(families));
  return () => {
    ended = true;
    stop();
  };
}

/** While the backslash is held, the selected picture shows as it was before its photo edits. */
function compareWithOriginal({ editor }: Workspace): () => void {
  let shown: string | null = null;
  const end = () => {
    if (shown) editor.preview(shown, null);
    shown = null;
  };
  const press = (event: KeyboardEvent) => {
    if (event.code !== "Backslash" || event.repeat || isTextField(event.target)) return;
    const layer = singleLayer(editor.state.get());
    if (layer?.kind !== "image") return;
    shown = layer.id;
    editor.preview(layer.id, { adjustments: undefined, filters: undefined, retouch: undefined });
  };
  const release = (event: KeyboardEvent) => event.code === "Backslash" && end();
  const unsubscribe = editor.state.subscribe(() => {
    if (shown && singleLayer(editor.state.get())?.id !== shown) end();
  });
  window.addEventListener("keydown", press);
  window.addEventListener("keyup", release);
  window.addEventListener("blur", end);
  return () => {
    end();
    unsubscribe();
    window.removeEventListener("keydown", press);
    window.removeEventListener("keyup", release);
    window.removeEventListener("blur", end);
  };
}

/** Milliseconds between automatic versions, and at least from the showing of a tab to one that is due */
const versionTime = 600_000;
const versionPause = 5_000;

/** The clock of a tab runs on while others show. */
const versionClocks = new WeakMap<EditorSession, { due: number; kept: Design }>();

/**
 * Keeps a version now and then, when something changed since the last, or since the design was opened: copies of what
 * its file holds would push out the versions of real work.
 */
function keepVersions({ editor, host, callbacks }: Workspace): () => void {
  const clock = versionClocks.get(host.session) ?? {
    due: Date.now() + versionTime,
    kept: editor.history.doc,
  };
  versionClocks.set(host.session, clock);
  const keep = () => {
    clock.due = Date.now() + versionTime;
    timer = setTimeout(keep, versionTime);
    const { doc } = editor.history;
    const { projectID, onSaveVersion } = callbacks();
    if (!projectID || isSameWork(doc, clock.kept)) return;
    clock.kept = doc;
    onSaveVersion(doc, "Automatic", true).catch((error) => console.warn("No automatic version:", error));
  };
  let timer = setTimeout(keep, Math.max(versionPause, clock.due - Date.now()));
  return () => clearTimeout(timer);
}
