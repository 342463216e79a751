import { counted } from "../../base/counted.ts";
import { isDesktopHost } from "../../bridge/desktop.ts";
import { Button } from "../../kit/index.ts";
import type { Action } from "../../photo/actions/steps.ts";
import { type BatchRun, dropBatch, startBatch } from "./batch-run.ts";

/** File names that are told before the others are only counted */
const told = 6;

export function BatchPanel({ batch, action }: { readonly batch: BatchRun; readonly action: Action }) {
  const { files, done, label, state, result } = batch;
  const names = files.slice(0, told).map(({ name }) => name);
  const others = files.length > told ? ` and ${files.length - told} more` : "";
  const place = isDesktopHost() ? "go into a folder you choose" : "download as one zip";
  return (
    <section className="vm3-batch" aria-label="Batch">
      <div>
        <h3>Batch: {counted(files.length, "file")}</h3>
        {state === "running" && (
          <label>
            <progress value={done} max={files.length} />
            {label}
          </label>
        )}
        {state === "chosen" && (
          <p>
            {names.join(", ")}
            {others}. Results {place}; your originals are never changed.
          </p>
        )}
        {state === "finished" && <p role="status">{result}</p>}
      </div>
      <Button disabled={state === "running"} onClick={dropBatch}>
        {state === "finished" ? "Done" : "Cancel"}
      </Button>
      {state === "chosen" && (
        <Button kind="primary" onClick={() => void startBatch(action)}>
          Run batch
        </Button>
      )}
    </section>
  );
}
