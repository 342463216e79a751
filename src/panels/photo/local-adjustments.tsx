import { memo } from "react";
import { altKey } from "../../base/platform.ts";
import { newLocal } from "../../design/local-adjustments.ts";
import type { LocalAdjustment, LocalSettings } from "../../design/records/index.ts";
import { Button, CheckBox, IconButton, type IconName, PanelSection, Slider } from "../../kit/index.ts";
import { signedText } from "../../pickers/parts/texts.ts";
import { adjusting, type StudioHost } from "./studio-photo.ts";

type Kind = LocalAdjustment["kind"];

const icons: Readonly<Record<Kind, IconName>> = {
  linear: "gradient",
  radial: "ellipse",
  brush: "brush",
  sky: "sparkle",
};

const drawn = [
  ["linear", "Linear"],
  ["radial", "Radial"],
  ["brush", "Brush"],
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

interface LocalAdjustmentsProps {
  readonly locals: readonly LocalAdjustment[] | undefined;
  readonly activeID: string | null;
  readonly host: StudioHost;
}

/** Adjusts parts of a photo: masks that are drawn on it, each with settings of its own. */
export const LocalAdjustments = memo(function LocalAdjustments(props: LocalAdjustmentsProps) {
  const { locals = [], activeID, host } = props;
  const active = locals.find(({ id }) => id === activeID);
  const edit = (change: (locals: readonly LocalAdjustment[]) => readonly LocalAdjustment[]) =>
    host.edit(
      adjusting(({ locals: own = [] }) => {
        const next = change(own);
        return { locals: next.length ? next : undefined };
      }),
    );
  const patch = (id: string, fields: Partial<LocalAdjustment>) =>
    edit((own) => own.map((local) => (local.id === id ? { ...local, ...fields } : local)));
  const addSky = () => {
    const sky = newLocal(locals, "sky");
    edit((own) => [...own, sky]);
    host.chooseLocal(sky);
  };
  const remove = (id: string) => {
    edit((own) => own.filter((local) => local.id !== id));
    if (id === activeID) host.chooseLocal(null);
  };

  return (
    <PanelSection id="photo-masking" title="Masking · local adjustments">
      <div className="vm3-local-kinds">
        {drawn.map(([kind, label]) => (
          <Button key={kind} kind="quiet" icon={icons[kind]} onClick={() => host.startLocal(kind)}>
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
            onClick={() => host.chooseLocal(local === active ? null : local)}
          >
            {local.name ?? local.kind}
          </Button>
          <IconButton
            small
            icon="trash"
            label={`Delete ${local.name ?? local.kind}`}
            onClick={() => remove(local.id)}
          />
          <CheckBox
            hideLabel
            label={`Show ${local.name ?? local.kind}`}
            title="Show this adjustment"
            checked={local.on !== false}
            onChange={(on) => patch(local.id, { on })}
          />
        </div>
      ))}
      {active && (
        <>
          <div className="vm3-local-sliders">
            {sliders.map(([key, label]) => (
              <Slider
                key={key}
                label={label}
                min={-100}
                max={100}
                centre={0}
                format={signedText}
                value={active.adj[key] ?? 0}
                onChange={(value) => patch(active.id, { adj: { ...active.adj, [key]: value } })}
                {...host.gesture}
              />
            ))}
            {active.kind === "radial" && (
              <Slider
                label="Feather"
                min={0}
                max={100}
                value={active.feather ?? 50}
                onChange={(feather) => patch(active.id, { feather })}
                {...host.gesture}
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
});
