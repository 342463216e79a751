import { errorText, wasStopped } from "../../base/error-text.ts";
import { slugifyName } from "../../base/file-names.ts";
import { nothingRecorded, recordActionSteps } from "../../photo/actions/record-steps.ts";
import { type ActionEvents, runActionSteps } from "../../photo/actions/run-steps.ts";
import { openOutputPlace } from "../../photo/actions/save-outputs.ts";
import type { Action, ActionStep } from "../../photo/actions/steps.ts";
import type { Workspace } from "../workspace.ts";
import type { Command } from "./command.ts";
import { handsFree } from "./late.ts";

export function startRecording({ editor }: Workspace): void {
  editor.patch({ recording: editor.history.doc });
  editor.notify("Recording — crop, resize, edit photos, add a watermark… then press Stop recording.");
}

export function stopRecording({ editor }: Workspace): readonly ActionStep[] {
  const { recording } = editor.state.get();
  editor.patch({ recording: null });
  return recording ? recordActionSteps(recording, editor.history.doc) : [];
}

/** The recorded steps become an action in the dialog that opens. */
export const stopRecordingCommand: Command = {
  label: "Stop recording action",
  offered: ({ editor }) => editor.state.get().recording !== null,
  run(workspace) {
    const steps = stopRecording(workspace);
    if (steps.length) workspace.editor.openDialog("actions", steps);
    else workspace.editor.notify(nothingRecorded);
  },
};

/** Does the action's steps on the open design, as one undo step. False when nothing was done. */
export async function playAction(
  workspace: Workspace,
  action: Action,
  events: ActionEvents,
): Promise<boolean> {
  const { editor } = workspace;
  const { title } = editor.state.get();
  try {
    const exports = action.steps.some(({ type }) => type === "export");
    const place = exports ? await openOutputPlace(`${title} ${action.name}`) : null;
    if (exports && !place) return false;
    const design = editor.history.doc;
    const { doc, outputs } = await runActionSteps(design, action, editor.images, events);
    for (const { suffix, ext, blob } of outputs)
      await place?.save({ name: `${slugifyName(title)}${suffix}.${ext}`, blob: await blob });
    events.signal?.throwIfAborted();
    if (!(await handsFree(workspace))) return false;
    // The dialog covers the editor, but work that was begun before may end meanwhile.
    if (editor.history.doc !== design)
      throw new Error("The design has changed meanwhile. Play the action again.");
    if (doc !== design) editor.commit(doc);
    const status = (await place?.finish()) ?? "";
    editor.notify(place ? `“${action.name}” done. ${status}` : `“${action.name}” done — Undo reverses it.`);
    return true;
  } catch (error) {
    if (!wasStopped(error)) editor.notify(errorText(error, "That action couldn't finish."));
    return false;
  }
}
