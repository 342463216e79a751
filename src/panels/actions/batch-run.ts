import { dayOf } from "../../base/date-and-time.ts";
import { errorText } from "../../base/error-text.ts";
import { createStore } from "../../base/store.ts";
import { askBeforeEnding, type UnfinishedWork } from "../../base/unfinished-work.ts";
import { notify } from "../../kit/index.ts";
import { loadBatchFile, runActionBatch } from "../../photo/actions/batch.ts";
import { openOutputPlace } from "../../photo/actions/save-outputs.ts";
import type { Action } from "../../photo/actions/steps.ts";

export interface BatchRun {
  readonly files: readonly File[];
  /** The action that runs, or ran */
  readonly actionID?: string;
  readonly done: number;
  /** The file and the step at work */
  readonly label: string;
  readonly state: "chosen" | "running" | "finished";
  readonly result: string;
}

/** Outlives the dialog: a batch goes on while its user works on. */
export const batchRun = createStore<BatchRun | null>(null);

export const chooseBatch = (files: readonly File[]): void =>
  batchRun.set({ files, done: 0, label: "", state: "chosen", result: "" });

/** Whatever doesn't run is dropped. */
export function dropBatch(): void {
  if (batchRun.get()?.state !== "running") batchRun.set(null);
}

const aboutBatch: UnfinishedWork = {
  message: "A batch of files is still running.",
  detail: "If you leave now, the rest of them isn't written.",
  goOn: "Keep it running",
  stop: "Stop the batch",
};

export async function startBatch(action: Action): Promise<void> {
  const chosen = batchRun.get();
  if (chosen?.state !== "chosen") return;
  const update = (fields: Partial<BatchRun>) => batchRun.set((run) => run && { ...run, ...fields });
  update({ state: "running", actionID: action.id, label: "Choose where to save the files" });
  try {
    const place = await openOutputPlace(`${action.name} ${dayOf(new Date())}`);
    if (!place) {
      update({ state: "chosen" });
      return;
    }
    const running = runActionBatch({
      items: chosen.files.map((file) => ({ name: file.name, load: () => loadBatchFile(file) })),
      action,
      save: place.save,
      onProgress: (done, _total, label) => update({ done, label }),
    });
    const { failed, warnings, status } = await askBeforeEnding(
      aboutBatch,
      running.then(async (result) => ({ ...result, status: await place.finish() })),
    );
    const count = `${failed.length} couldn't be processed`;
    const reasons = failed.map((reason) => reason.replace(/\.$/, "")).join("; ");
    const failures = failed.length ? [`${count}: ${reasons}.`] : [];
    update({ state: "finished", result: [status, ...failures, ...warnings].join(" ") });
    // The dialog may be closed by now: who worked on must hear of failures too.
    if (failed.length) notify(`${status} ${count}.`, "error");
    else notify(status, "success");
  } catch (error) {
    const { done } = batchRun.get() ?? { done: 0 };
    const result = `${errorText(error, "The batch couldn't go on.")} ${done} of ${chosen.files.length} files were done before.`;
    update({ state: "finished", result });
    notify(result, "error");
  }
}
