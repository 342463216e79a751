import { newID } from "../../base/id.ts";
import type { Layer, LayerMask, MaskMode, Point } from "../../design/records/index.ts";
import { Button, CheckBox } from "../../kit/index.ts";
import { useLayers } from "../inspector/use-layers.ts";

const fades: readonly { label: string; title: string; from: Point; to: Point }[] = [
  { label: "↓", title: "Fade out towards the bottom", from: { x: 50, y: 45 }, to: { x: 50, y: 100 } },
  { label: "↑", title: "Fade out towards the top", from: { x: 50, y: 55 }, to: { x: 50, y: 0 } },
  { label: "→", title: "Fade out towards the right", from: { x: 45, y: 50 }, to: { x: 100, y: 50 } },
  { label: "←", title: "Fade out towards the left", from: { x: 55, y: 50 }, to: { x: 0, y: 50 } },
];

const noMask: LayerMask = { strokes: [], ops: [] };
const usual = { mask: undefined } as const;
const all = (_: Layer) => true;

/** What can be done to a mask without painting on it */
export function MaskTools() {
  const { values, set } = useLayers(all, usual);
  const { mask } = values;
  const filled = Boolean(mask?.ops.length || mask?.strokes.length);
  const change = (patch: (mask: LayerMask) => Partial<LayerMask>) =>
    set((layer) => {
      const own = { ...noMask, ...layer.mask };
      return { mask: { ...own, enabled: true, ...patch(own) } };
    });
  return (
    <>
      <div className="vm3-row">
        <span className="vm3-label">Fade out</span>
        <div className="vm3-chips">
          {fades.map(({ label, title, from, to }) => (
            <Button
              kind="quiet"
              key={label}
              title={title}
              aria-label={title}
              onClick={() =>
                change(({ ops }) => ({
                  ops: [...ops, { type: "gradient", id: newID(), mode: "erase", from, to }],
                }))
              }
            >
              {label}
            </Button>
          ))}
        </div>
      </div>
      <div className="vm3-two">
        <CheckBox
          label="Mask on"
          checked={mask !== undefined && mask.enabled !== false}
          onChange={(enabled) => change(() => ({ enabled }))}
        />
        <CheckBox label="Invert" checked={mask?.invert === true} onChange={() => change(inverted)} />
      </div>
      <div className="vm3-chips">
        <Button kind="quiet" disabled={!filled} onClick={() => change(withoutLast)}>
          Undo last
        </Button>
        <Button kind="quiet" disabled={!filled && !mask?.invert} onClick={() => set({ mask: undefined })}>
          Clear mask
        </Button>
      </div>
    </>
  );
}

/** Shows what was hidden and hides the rest: the ground is the other one, and so is what each mark does to it. */
function inverted({ invert, strokes, ops }: LayerMask): Partial<LayerMask> {
  const opposite = <Mark extends { readonly mode: MaskMode }>(mark: Mark): Mark => ({
    ...mark,
    mode: mark.mode === "erase" ? "restore" : "erase",
  });
  return { invert: !invert, strokes: strokes.map(opposite), ops: ops.map(opposite) };
}

/** Ops lie over the strokes, so they go first. */
function withoutLast({ enabled = true, ops, strokes }: LayerMask): Partial<LayerMask> {
  return ops.length ? { enabled, ops: ops.slice(0, -1) } : { enabled, strokes: strokes.slice(0, -1) };
}
