import { altKey } from "../../base/platform.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { newLocal } from "../../design/local-adjustments.ts";
import type { LocalAdjustment, LocalSettings } from "../../design/records/index.ts";
import { Button, CheckBox, IconButton, type IconName, PanelSection, Slider } from "../../kit/index.ts";
import { isPicture } from "../inspector/section.ts";
import { useLayers } from "../inspector/use-layers.ts";
import { withAdjustments } from "./adjustment-edits.ts";

type Kind = LocalAdjustment["kind"];

const icons: Readonly<Record<Kind, IconName>> = {
  linear: "gradient",
  radial: "ellipse",
  brush: "brush",
  sky: "sparkle",
};

const drawn = [
  ["linear", "Linear", "Drag from where it's strongest to where it fades."],
  ["radial", "Radial", "Drag from the centre outwards."],
  ["brush", "Brush", "Paint where the adjustment should go."],
] as const;

const sliders: readonly (readonly [keyof LocalSettings, string])[] = [
  ["exposure", "Exposure"],
  ["contrast", "Contrast"],
  ["highlights", "Highlights"],
  ["shadows", "Shadows"],
  ["temperature", "Temperature"],
  ["tint", "Tint"],
  ["saturation", "Saturation"],
  ["clarity", "Clarity"],
  ["texture", "Texture"],
  ["dehaze", "Dehaze"],
];

const usual = { adjustments: undefined } as const;

/** Adjusts parts of the selected photo: masks that are drawn on the board, each with settings of its own. */
export function LocalAdjustments() {
  const editor = useEditor();
  const { values, set, gesture } = useLayers(isPicture, usual);
  const activeID = useEditorState((state) => state.activeLocal);
  const locals = values.adjustments?.locals ?? [];
  const active = locals.find(({ id }) => id === activeID);
  const edit = (change: (locals: readonly LocalAdjustment[]) => readonly LocalAdjustment[]) =>
    set(({ adjustments }) => {
      const next = change(adjustments?.locals ?? []);
      return { adjustments: withAdjustments({ locals: next.length ? next : undefined })(adjustments) };
    });
  const patch = (id: string, fields: Partial<LocalAdjustment>) =>
    edit((own) => own.map((local) => (local.id === id ? { ...local, ...fields } : local)));

  const begin = (localKind: (typeof drawn)[number][0], hint: string) => {
    editor.patch({ localKind, activeLocal: null });
    editor.setTool("local");
    editor.notify(hint);
  };
  const addSky = () => {
    const sky = newLocal(locals, "sky");
    edit((own) => [...own, sky]);
    editor.patch({ activeLocal: sky.id });
  };
  const choose = ({ id, kind }: LocalAdjustment) => {
    editor.patch({ activeLocal: id === activeID ? null : id });
    if (id === activeID || kind === "sky") return;
    editor.patch({ localKind: kind });
    editor.setTool("local");
  };
  const remove = (id: string) => {
    edit((own) => own.filter((local) => local.id !== id));
    if (id === activeID) editor.patch({ activeLocal: null });
  };

  return (
    <PanelSection id="photo-masking" title="Masking · local adjustments">
      <div className="vm3-chips">
        {drawn.map(([kind, label, hint]) => (
          <Button key={kind} kind="quiet" icon={icons[kind]} onClick={() => begin(kind, hint)}>
            {label}
          </Button>
        ))}
        <Button
          kind="quiet"
          icon={icons.sky}
          title="Finds the sky by colour and position — refine with a brush mask"
          onClick={addSky}
        >
          Sky
        </Button>
      </div>
      {!locals.length && (
        <p className="vm3-hint">
          Darken a sky, light a face, warm one corner: pick a mask, then drag (or paint) on the photo.
        </p>
      )}
      {locals.map((local) => (
        <div key={local.id} className={`vm3-local-row ${local === active ? "active" : ""}`}>
          <Button
            kind="quiet"
            icon={icons[local.kind]}
            aria-pressed={local === active}
            onClick={() => choose(local)}
          >
            {local.name ?? local.kind}
          </Button>
          <IconButton
            small
            icon={local.on === false ? "eye-off" : "eye"}
            label="Show this adjustment"
            active={local.on !== false}
            onClick={() => patch(local.id, { on: local.on === false })}
          />
          <IconButton
            small
            icon="trash"
            label={`Delete ${local.name ?? local.kind}`}
            onClick={() => remove(local.id)}
          />
        </div>
      ))}
      {active && (
        <>
          <div className="vm3-two">
            {sliders.map(([key, label]) => (
              <Slider
                key={key}
                label={label}
                min={-100}
                max={100}
                centre={0}
                value={active.adj[key] ?? 0}
                onChange={(value) => patch(active.id, { adj: { ...active.adj, [key]: value } })}
                {...gesture}
              />
            ))}
            {active.kind === "radial" && (
              <Slider
                label="Feather"
                min={0}
                max={100}
                value={active.feather ?? 50}
                onChange={(feather) => patch(active.id, { feather })}
                {...gesture}
              />
            )}
          </div>
          <CheckBox
            label="Invert the mask"
            checked={!!active.invert}
            onChange={(invert) => patch(active.id, { invert })}
          />
          {active.kind === "brush" && (
            <p className="vm3-hint">{`Paint more to add · hold ${altKey} to erase · [ ] size the brush.`}</p>
          )}
        </>
      )}
    </PanelSection>
  );
}
