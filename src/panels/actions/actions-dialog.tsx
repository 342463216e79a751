import { useEffect, useState, useSyncExternalStore } from "react";
import { counted } from "../../base/counted.ts";
import { newID } from "../../base/id.ts";
import { Button, Icon, IconButton, Modal, notify, ProFooter, Select, TextField } from "../../kit/index.ts";
import { nothingRecorded } from "../../photo/actions/record-steps.ts";
import {
  type Action,
  type ActionStep,
  describeActionStep,
  newActionStep,
  type StepType,
  stepKinds,
  stepTypes,
} from "../../photo/actions/steps.ts";
import { loadUserActions, readyMadeActions, saveUserActions } from "../../photo/actions/stored-actions.ts";
import { moved, OrderButtons } from "../../pickers/parts/order-buttons.tsx";
import { BatchPanel } from "./batch-panel.tsx";
import { batchRun, chooseBatch, dropBatch } from "./batch-run.ts";
import { ActionStepFields } from "./step-fields.tsx";
import "./actions.css";

interface ActionsDialogProps {
  readonly recording: boolean;
  /** Steps that were just recorded: they become an action at once. */
  readonly recorded?: readonly ActionStep[] | undefined;
  readonly onRecord: () => void;
  /** Ends the recording and gives its steps. */
  readonly onStop: () => readonly ActionStep[];
  readonly onPlay: (action: Action) => void;
  readonly onBatchFiles: (take: (files: readonly File[]) => void) => void;
  /** What is being played, and how far it is */
  readonly playing: string | null;
  readonly onClose: () => void;
}

const notStored =
  "There is no room to store your actions: what you change now is lost when you close this dialog.";

const recordedAction = (steps: readonly ActionStep[]): Action => {
  const now = new Date();
  const minutes = String(now.getMinutes()).padStart(2, "0");
  return { id: newID(), name: `Recorded ${now.getHours()}:${minutes}`, steps };
};

function store(actions: readonly Action[]): readonly Action[] {
  if (!saveUserActions(actions)) notify(notStored, "error");
  return actions;
}

export function ActionsDialog(props: ActionsDialogProps) {
  const { recording, recorded, onRecord, onStop, onPlay, onBatchFiles, playing, onClose } = props;
  const [own, setOwn] = useState<readonly Action[]>(() =>
    recorded?.length ? store([recordedAction(recorded), ...loadUserActions()]) : loadUserActions(),
  );
  const [chosen, setChosen] = useState(() => (recorded?.length ? undefined : batchRun.get()?.actionID));
  const batch = useSyncExternalStore(batchRun.subscribe, batchRun.get);
  const isBusy = batch?.state === "running" || playing !== null;
  const all = [...own, ...readyMadeActions];
  const action = all.find(({ id }) => id === chosen) ?? all[0];
  useEffect(() => dropBatch, []);

  const save = (actions: readonly Action[]) => setOwn(store(actions));
  const add = (made: Action) => {
    save([made, ...own]);
    setChosen(made.id);
  };
  const change = (fields: Partial<Action>) =>
    save(own.map((other) => (other === action ? { ...action, ...fields } : other)));
  const setStep = (index: number, step: ActionStep) => change({ steps: action.steps.with(index, step) });

  const record = () => {
    if (!recording) {
      onRecord();
      return;
    }
    const steps = onStop();
    if (steps.length) add(recordedAction(steps));
    else notify(nothingRecorded);
  };
  const entry = ({ id, name, steps }: Action) => (
    <button
      type="button"
      key={id}
      aria-current={id === action.id ? "true" : undefined}
      onClick={() => setChosen(id)}
    >
      <Icon name="actions" size={16} />
      <span>{name}</span>
      <small>{counted(steps.length, "step")}</small>
    </button>
  );

  return (
    <Modal
      bare
      wide
      title="Actions & batch"
      className="vm3-actions"
      onClose={playing === null ? onClose : () => {}}
    >
      <nav aria-label="Actions">
        <header>
          <small>{recording ? "Recording…" : "Do it once, repeat it forever"}</small>
          <h2>Actions & batch</h2>
        </header>
        <button type="button" className={recording ? "recording" : ""} onClick={record}>
          <Icon name="record" size={16} />
          <span>{recording ? "Stop recording" : "Record new action"}</span>
        </button>
        <button
          type="button"
          onClick={() => add({ id: newID(), name: "New action", steps: [newActionStep("export")] })}
        >
          <Icon name="plus" size={16} />
          <span>New empty action</span>
        </button>
        <div>
          {own.length > 0 && <h3>My actions</h3>}
          {own.map(entry)}
          <h3>Ready-made</h3>
          {readyMadeActions.map(entry)}
        </div>
      </nav>
      <main>
        <header>
          <TextField
            hideLabel
            label="Name"
            value={action.name}
            disabled={action.builtIn}
            onChange={(name) => change({ name })}
          />
          {/* Before the other: else it would come under the pointer that has just duplicated. */}
          {!action.builtIn && (
            <Button kind="quiet" onClick={() => save(own.filter((other) => other !== action))}>
              Delete
            </Button>
          )}
          <Button
            kind="quiet"
            onClick={() =>
              add({
                id: newID(),
                name: `${action.name} copy`,
                steps: action.steps.map((step) => ({ ...step, id: newID() })),
              })
            }
          >
            Duplicate
          </Button>
          <IconButton icon="close" label="Close" disabled={playing !== null} onClick={onClose} />
        </header>
        <ol key={action.id} className="vm3-steps">
          {action.builtIn && (
            <li className="hint">A ready-made action — Duplicate it to change the steps.</li>
          )}
          {action.steps.map((step, index) => (
            <li key={step.id}>
              <header>
                <span>{index + 1}.</span>
                <b>{stepKinds[step.type].name}</b>
                <small>{describeActionStep(step)}</small>
                {!action.builtIn && (
                  <OrderButtons
                    index={index}
                    count={action.steps.length}
                    name="step"
                    onMove={(to) => change({ steps: moved(action.steps, index, to) })}
                    onRemove={() => change({ steps: action.steps.toSpliced(index, 1) })}
                  />
                )}
              </header>
              <ActionStepFields
                step={step}
                disabled={!!action.builtIn}
                onChange={(next) => setStep(index, next)}
              />
            </li>
          ))}
          {!action.builtIn && (
            <li className="add">
              <div className="vm3-step-fields">
                <Select<StepType | "">
                  showLabel
                  label="Add a step"
                  value=""
                  options={[
                    { value: "", label: "Choose…" },
                    // Nothing but a recording knows which edits.
                    ...stepTypes
                      .filter((type) => type !== "photo-edits")
                      .map((type) => ({ value: type, label: stepKinds[type].name })),
                  ]}
                  onChange={(type) =>
                    type && change({ steps: [...action.steps, newActionStep(type) as ActionStep] })
                  }
                />
              </div>
            </li>
          )}
        </ol>
        {batch && <BatchPanel batch={batch} action={action} />}
        <ProFooter busy={playing}>
          <Button icon="library" disabled={isBusy} onClick={() => onBatchFiles(chooseBatch)}>
            Batch files…
          </Button>
          <Button
            icon="actions"
            kind={batch ? "plain" : "primary"}
            disabled={isBusy}
            onClick={() => onPlay(action)}
          >
            Play on this design
          </Button>
        </ProFooter>
      </main>
    </Modal>
  );
}
