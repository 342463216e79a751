import { keepCropFrame } from "../canvas/tools/crop-canvas/crop-frame.ts";
import { buildEditorMenus } from "./commands/build-menus.ts";
import { fitArtboard, fitEverything } from "./commands/view.ts";
import type { Workspace } from "./workspace.ts";

type Task = (workspace: Workspace) => () => void;

/** Everything that runs beside the components while a workspace is mounted. */
export function startWorkspace(workspace: Workspace): () => void {
  const ends = tasks.map((start) => start(workspace));
  return () => {
    for (const end of ends) end();
  };
}

const tasks: readonly Task[] = [reportChanges, offerMenus, fitAtFirst, ({ editor }) => keepCropFrame(editor)];

/** Live designs too, so that the shell's copy is never behind the screen. */
function reportChanges({ editor, callbacks }: Workspace): () => void {
  let { doc, title } = editor.state.get();
  callbacks().onChange(doc, title);
  return editor.state.subscribe(() => {
    const next = editor.state.get();
    if (next.doc === doc && next.title === title) return;
    ({ doc, title } = next);
    callbacks().onChange(doc, title);
  });
}

function offerMenus(workspace: Workspace): () => void {
  const offer = () => workspace.host.onMenus(() => buildEditorMenus(workspace));
  offer();
  return workspace.editor.state.subscribe(offer);
}

/** A tab that was open before keeps the view it was left with. */
function fitAtFirst({ editor }: Workspace): () => void {
  if (editor.viewRestored) return () => undefined;
  const { carousel } = editor.state.get().doc;
  // Once the fonts of the bars have given the stage its size
  const wait = setTimeout(() => (carousel.continuity ? fitEverything : fitArtboard)(editor), 30);
  return () => clearTimeout(wait);
}
