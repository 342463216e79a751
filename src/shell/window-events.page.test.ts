import { expect, onTestFinished, test } from "vitest";
import { shell } from "./shell.ts";
import { installWindowEvents } from "./window-events.ts";

test("the veil of a drop goes, also when a design that has just opened takes the files", () => {
  installWindowEvents();
  const design = document.body.appendChild(document.createElement("main"));
  onTestFinished(() => design.remove());
  design.addEventListener("drop", (event) => event.stopPropagation());
  const send = (type: string, target: Element) => {
    const dataTransfer = new DataTransfer();
    dataTransfer.items.add(new File([], "logo.svg"));
    target.dispatchEvent(new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true }));
  };
  send("dragover", document.body);
  expect(shell.get().dropping).toBe(true);
  send("drop", design);
  expect(shell.get().dropping).toBe(false);
});
