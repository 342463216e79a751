import { beforeEach, expect, onTestFinished, test } from "vitest";
import { newScene, newSceneObject, pathRecord, vec3 } from "../../../model/records/index.ts";
import { deleteSelected } from "../actions.ts";
import { createEditor, type LivingEditor } from "../create-editor.ts";
import { dropSpareStage } from "./ready-stage.ts";
import { linkStage } from "./stage-link.ts";

const crate = newSceneObject("Crate", "none", "prop");
const ref = { kind: "object", id: crate.id } as const;

let editor: LivingEditor;
let marks: HTMLCanvasElement;
beforeEach(() => {
  const host = document.createElement("div");
  host.style.cssText = "width: 320px; height: 200px; position: relative";
  document.body.append(host);
  editor = createEditor({ scene: { ...newScene(), objects: [crate] }, isSaved: true });
  marks = document.createElement("canvas");
  const link = linkStage(editor, host, marks);
  host.querySelector<HTMLElement>(".bv-viewport")!.style.cssText = "position: absolute; inset: 0";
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

test("a path shows in its own colour", async () => {
  editor.viewport.get()!.setOrbit({ target: [0, 0, 0], yaw: 0, pitch: 1, distance: 5 });
  const path = pathRecord.make({ points: [vec3(-1), vec3(1)], colorHex: "20F040" });
  editor.change((scene) => ({ ...scene, objects: [], paths: [path] }));
  const own = () => {
    const copy = new OffscreenCanvas(marks.width, marks.height).getContext("2d")!;
    copy.drawImage(marks, 0, 0);
    const { data } = copy.getImageData(0, 0, marks.width, marks.height);
    return data.filter((red, i) => red === 0x20 && data[i + 1] === 0xf0 && data[i + 2] === 0x40).length;
  };
  await expect.poll(own).toBeGreaterThan(20);
});

test("a tool is put down with the thing that it was taken for", () => {
  editor.setTool(`sculpt:${crate.id}:raise`);
  editor.select([ref]);
  deleteSelected(editor);
  expect(editor.state.get().tool).toBeUndefined();
  expect(editor.tool.get()).toBeNull();
});
