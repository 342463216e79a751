import { createEditor, type Editor } from "../../canvas/editor/editor.ts";
import { newSession } from "../../canvas/editor/session.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import type { Design, Layer, LayerPatch } from "../../design/records/index.ts";
import { createColumnLayout } from "../column/column-layout.ts";
import type { EditorCallbacks } from "../editor-host.ts";
import type { Workspace } from "../workspace.ts";
import { createCommandMemory } from "./memory.ts";

/** A page of 200 × 100 pixels with these layers, and a workspace without a window: for tests of commands. */
export function testWorkspace(layers: readonly Layer[] = [], fields: Partial<Design> = {}) {
  const said: string[] = [];
  const called: string[] = [];
  const call = (name: string) => () => void called.push(name);
  const initial = normalizeDesign({
    ...fields,
    version: 2,
    engine: 3,
    artboards: [
      { id: "page", name: "Page", x: 0, y: 0, width: 200, height: 100, background: "#ffffff", layers },
      { id: "other", name: "Other", x: 400, y: 0, width: 400, height: 400, layers: [] },
    ],
  });
  const session = newSession();
  const editor = createEditor({ initial, session, notify: (text) => said.push(text) });
  editor.requests.hasDialog = () => true;
  const host = {
    session,
    appCommands: [],
    recentFiles: [],
    newDesign: call("newDesign"),
    openDesign: call("openDesign"),
    importDesign: call("importDesign"),
    openDarkroom: call("openDarkroom"),
    closeDesign: call("closeDesign"),
    openSettings: call("openSettings"),
    saveCopy: async ({ name }) => called.push(name) > 0,
  } as Partial<Workspace["host"]> as Workspace["host"];
  const callbacks = {
    newest: () => undefined,
    onSaveNow: call("save"),
    onSaveFile: call("save as"),
  } as Partial<EditorCallbacks> as EditorCallbacks;
  const workspace: Workspace = {
    editor,
    host,
    column: createColumnLayout(),
    memory: createCommandMemory(),
    callbacks: () => callbacks,
  };
  return { workspace, editor, session, said, called, select: selecting(editor), layer: finding(editor) };
}

/** A square of 20 × 20 pixels */
export const square = (id: string, fields: LayerPatch = {}): Layer =>
  createLayer("shape", { id, shape: "rect", x: 10, y: 20, w: 10, h: 20, z: 10, ...fields });

const selecting =
  (editor: Editor) =>
  (...ids: string[]) =>
    editor.setSel({ boardID: "page", ids, board: false });

const finding = (editor: Editor) => (id: string) =>
  editor.history.doc.artboards.flatMap(({ layers }) => layers).find((layer) => layer.id === id);
