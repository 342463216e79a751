import { useMemo } from "react";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { documentChangeLabel, type StepLabel } from "../../design/change-label.ts";
import { historyLimit } from "../../design/history.ts";
import type { Design } from "../../design/records/index.ts";
import { Icon, type IconName, VirtualList } from "../../kit/index.ts";
import "./history-panel.css";

/** Every state that undo and redo can reach, the newest at the top. */
export function HistoryPanel() {
  const { history } = useEditor();
  const tick = useEditorState((state) => state.tick);
  const designs = useMemo(() => {
    void tick;
    return [...history.store.past, history.doc, ...history.store.future];
  }, [history, tick]);
  const current = history.store.past.length;
  const count = designs.length;
  return (
    <section className="vm3-history">
      <p>Click a step to go back to it. Change anything there and the dimmed steps after it are let go.</p>
      <VirtualList
        className="vm3-scroller"
        role="list"
        count={count}
        rowHeight={28}
        rowKey={(row) => count - 1 - row}
        row={(row) => {
          const index = count - 1 - row;
          return (
            <Step label={labelOf(designs, index)} index={index} current={current} onJump={history.jump} />
          );
        }}
      />
      <p>{`Vemble keeps your last ${historyLimit()} steps for each open design, even when you switch tabs.`}</p>
    </section>
  );
}

interface StepProps {
  readonly label: StepLabel;
  readonly index: number;
  readonly current: number;
  readonly onJump: (index: number) => void;
}

function Step({ label, index, current, onJump }: StepProps) {
  const now = index === current;
  return (
    <button
      type="button"
      className={`${now ? "active" : ""} ${index > current ? "future" : ""}`}
      aria-current={now ? "step" : undefined}
      onClick={() => onJump(index)}
    >
      <Icon name={label.icon as IconName} size={14} />
      <span>{label.label}</span>
      {now && <small>now</small>}
    </button>
  );
}

const labels = new WeakMap<Design, { before: Design; label: StepLabel }>();

/** Steps are compared when they come into view, and once. */
function labelOf(designs: readonly Design[], index: number): StepLabel {
  const [before, after] = [designs[index - 1], designs[index]];
  if (!before) return { label: "Opened", icon: "folder" };
  const known = labels.get(after);
  if (known?.before === before) return known.label;
  const label = documentChangeLabel(before, after);
  labels.set(after, { before, label });
  return label;
}
