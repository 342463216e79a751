import { beforeEach, expect, onTestFinished, test } from "vitest";
import { newScene, newSceneObject } from "../../../model/records/index.ts";
import { deleteSelected } from "../actions.ts";
import { createEditor, type LivingEditor } from "../create-editor.ts";
import { dropSpareStage } from "./ready-stage.ts";
import { linkStage } from "./stage-link.ts";

const crate = newSceneObject("Crate", "none", "prop");
const ref = { kind: "object", id: crate.id } as const;

let editor: LivingEditor;
beforeEach(() => {
  const host = document.createElement("div");
  host.style.cssText = "width: 320px; height: 200px; position: relative";
  document.body.append(host);
  editor = createEditor({ scene: { ...newScene(), objects: [crate] }, isSaved: true });
  const link = linkStage(editor, host, document.createElement("canvas"));
  onTestFinished(() => {
    link.dispose();
    editor.dispose();
    dropSpareStage();
    host.remove();
  });
});

test("a double click brings a thing into the frame, but not while a path is drawn over it", () => {
  const viewport = editor.viewport.get()!;
  const view = { target: [0, 0.3, 0], yaw: 0, pitch: 0, distance: 9 } as const;
  viewport.setOrbit(view);
  const { left, top, width, height } = viewport.canvas.getBoundingClientRect();
  const middle = { clientX: left + width / 2, clientY: top + height / 2 };
  const doubleClick = () => viewport.canvas.dispatchEvent(new MouseEvent("dblclick", middle));
  editor.setTool(`path:${crate.id}`);
  doubleClick();
  expect([editor.state.get().selection, viewport.destination]).toEqual([[], view]);
  editor.setTool(undefined);
  doubleClick();
  expect(editor.state.get().selection).toEqual([ref]);
  expect(viewport.destination.distance).toBeLessThan(9);
});

test("a tool is put down with the thing that it was taken for", () => {
  editor.setTool(`sculpt:${crate.id}:raise`);
  editor.select([ref]);
  deleteSelected(editor);
  expect(editor.state.get().tool).toBeUndefined();
  expect(editor.tool.get()).toBeNull();
});
