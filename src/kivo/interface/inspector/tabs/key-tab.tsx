/*
 * Sets up the key that makes a colour or a range of brightness transparent. The switch, the mode
 * and the colour controls merge a patch into the clip's key record, creating it if there is none,
 * while the rows write through the clip source. The mode decides which rows are seen; the edge
 * rows are there for both.
 */
import { hexToRgb, rgbToHex } from "../../../../base/colour.ts";
import { Button, ColourField, PanelSection, SegmentedControl, Switch } from "../../../../kit/index.ts";
import type { Row } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import { updateClip } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { type ClipKey, createKey, type UnitColour } from "../../../model/records/look.ts";
import { useKivo } from "../../editor/context.ts";
import { useClipSource } from "../clip-source.ts";

/**
 * Typing the field as a key of ClipKey lets the compiler catch a misspelt setting before the
 * prefix hides it in a plain string.
 */
const amount = (label: string, field: keyof ClipKey, reset: number, max = 1): Row => ({
  label,
  field: `key:${field}`,
  min: 0,
  max,
  step: 0.01,
  reset,
  name: "Key",
});

const chroma = [
  amount("Tolerance", "tolerance", 0.32),
  amount("Softness", "softness", 0.14),
  amount("Spill removal", "spill", 0.6),
];
const luma = [amount("Black point", "lumaLo", 0), amount("White point", "lumaHi", 0.15)];
const edges: readonly Row[] = [
  amount("Choke", "choke", 0, 0.9),
  amount("Edge softness", "edgeSoft", 0.5, 3),
  {
    kind: "switch",
    label: "Show the matte (white keeps, black goes)",
    field: "key:viewMatte",
    name: "Key",
  },
];

const screens: readonly (readonly [string, UnitColour])[] = [
  ["Green", [0.1, 0.75, 0.2]],
  ["Blue", [0.1, 0.3, 0.85]],
];

/**
 * The key holds each part of a colour from 0 to 1 and the colour field wants hex: 0.2 becomes 51
 * here, and fromHex divides by 255 to get back to 0.2.
 */
const toHex = ([r, g, b]: UnitColour): string => rgbToHex(255 * r, 255 * g, 255 * b);
const fromHex = (hex: string): UnitColour => {
  const { r, g, b } = hexToRgb(hex);
  return [r / 255, g / 255, b / 255];
};

/** Makes one colour of the picture, or its dark parts, transparent. */
export function KeyTab({ clip }: { readonly clip: KivoClip }) {
  const { change, state, gesture } = useKivo();
  const source = useClipSource(clip.id);
  // A clip without a key shows the defaults, switched off. Nothing is stored until a control is
  // used.
  const key = clip.key ?? { ...createKey(), enabled: false };
  // The fallback is repeated on the clip as it is when the change runs. It starts switched off, so
  // controls that should turn the key on pass enabled themselves.
  const set = (patch: Partial<ClipKey>) =>
    change(
      (project) =>
        updateClip(project, clip.id, (now) => ({
          ...now,
          key: { ...(now.key ?? { ...createKey(), enabled: false }), ...patch },
        })),
      "Key",
    );
  // Leaves a callback in the editor state, since the colour comes later. When called, it stores
  // the colour and turns the key on in one change.
  const pick = () => state.patch({ eyedropper: (color) => set({ color, enabled: true }) });
  return (
    <PanelSection
      title="Green screen"
      actions={
        <Switch
          label="Green screen"
          hideLabel
          checked={key.enabled}
          onChange={(enabled) => set({ enabled })}
        />
      }
    >
      <SegmentedControl
        label="What goes"
        value={key.mode}
        options={[
          { value: "chroma", label: "Colour key" },
          { value: "luma", label: "Brightness key" },
        ]}
        onChange={(mode) => set({ mode, enabled: true })}
      />
      {key.mode === "chroma" && (
        <>
          <ColourField
            label="Key colour"
            value={toHex(key.color)}
            onChange={(hex) => set({ color: fromHex(hex), enabled: true })}
            {...gesture}
          />
          <div className="vm3-row">
            <Button kind="quiet" icon="eyedropper" onClick={pick}>
              Pick from picture
            </Button>
            {screens.map(([name, color]) => (
              <Button key={name} kind="quiet" onClick={() => set({ color, enabled: true })}>
                {name}
              </Button>
            ))}
          </div>
        </>
      )}
      <Rows rows={key.mode === "chroma" ? chroma : luma} source={source} />
      <Rows rows={edges} source={source} />
      <p className="vm3-hint">
        Tip: put the background on a lower track. Use a mask to cut out lights and stands at the edges.
      </p>
    </PanelSection>
  );
}
