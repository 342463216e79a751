import type { BevelEffect, BevelPaint, BevelTexture } from "../../design/records/index.ts";
import { ColourField, SegmentedControl, Select, Slider } from "../../kit/index.ts";
import { fieldsOf } from "../../pickers/parts/fields-of.ts";
import { LookGrid } from "../../pickers/parts/look-grid.tsx";
import { Part } from "../../pickers/parts/part.tsx";
import { ShareSlider } from "../../pickers/parts/share-slider.tsx";
import { blendOptions, degreesText, optionsOf, percentText } from "../../pickers/parts/texts.ts";
import {
  bevelContours,
  bevelStyles,
  bevelTechniques,
  bevelTextures,
  defaultBevel,
} from "../../render/effects/bevel-options.ts";
import { embossPresets } from "../../render/effects/emboss-presets.ts";
import { type EffectsProps, withEffect, withLook } from "./effect-edits.ts";
import { effectLooks } from "./effect-sample.ts";

const directions = [
  { value: "up", label: "Up (raised)" },
  { value: "down", label: "Down (pressed in)" },
] as const;

const blends = blendOptions(
  "normal",
  "multiply",
  "screen",
  "overlay",
  "soft-light",
  "hard-light",
  "color-dodge",
  "color-burn",
  "darken",
  "lighten",
);

const styles = optionsOf(bevelStyles);
const techniques = optionsOf(bevelTechniques);
const contours = optionsOf(bevelContours);
const surfaces = optionsOf(bevelTextures);

const usualTexture: BevelTexture = { kind: "none", scale: 100, depth: 50 };

const looks = embossPresets.map(({ name, bevel, extra }) => ({
  name,
  effects: { bevel: { ...defaultBevel, ...bevel, enabled: true }, ...extra },
}));
const lookPictures = effectLooks(looks);

/** A lit relief along the edges of a layer */
export function BevelEditor({ effects, onEdit, onStart, onEnd }: EffectsProps) {
  const bevel = { ...defaultBevel, ...effects?.bevel };
  const texture = bevel.texture ?? usualTexture;
  const set = (patch: Partial<BevelEffect>) => onEdit(withEffect("bevel", patch));
  const gesture = { onStart, onEnd };
  const field = fieldsOf<BevelEffect>(bevel, set, gesture);
  const range = (
    key: "depth" | "size" | "soften" | "angle" | "altitude",
    label: string,
    min: number,
    max: number,
    format?: (value: number) => string,
  ) => <Slider label={label} min={min} max={max} {...(format && { format })} {...field(key)} />;
  const paint = (field: "highlight" | "shadow", title: string) => (
    <PaintPart
      title={title}
      value={bevel[field]}
      usual={defaultBevel[field].blend}
      onChange={(patch) => onEdit(withEffect("bevel", (own) => ({ [field]: { ...own[field], ...patch } })))}
      {...gesture}
    />
  );
  const setTexture = (patch: Partial<BevelTexture>) =>
    onEdit(withEffect("bevel", (own) => ({ texture: { ...usualTexture, ...own.texture, ...patch } })));
  const ofTexture = fieldsOf(texture, setTexture, gesture);
  return (
    <div className="vm3-effect-editor">
      <LookGrid
        label="Emboss looks"
        looks={lookPictures}
        onPick={(name) => onEdit(withLook(looks.find((look) => look.name === name)!.effects))}
      />
      <Part title="Structure">
        <Select label="Style" showLabel options={styles} {...field("style")} />
        <SegmentedControl label="Technique" options={techniques} {...field("technique")} />
        <SegmentedControl label="Direction" options={directions} {...field("direction")} />
        <div className="vm3-two">
          {range("depth", "Depth", 1, 1000, percentText)}
          {range("size", "Size", 0, 150)}
          {range("soften", "Soften", 0, 16)}
        </div>
        {bevel.style === "stroke" && (
          <p className="vm3-hint">
            Stroke emboss bevels the layer’s Stroke effect — turn on a Stroke below to see it.
          </p>
        )}
      </Part>
      <Part title="Light">
        <div className="vm3-two">
          {range("angle", "Angle", -180, 180, degreesText)}
          {range("altitude", "Altitude", 0, 90, degreesText)}
        </div>
        <Select label="Edge contour" showLabel options={contours} {...field("contour")} />
        <Select label="Gloss contour" showLabel options={contours} {...field("gloss")} />
      </Part>
      {paint("highlight", "Highlight")}
      {paint("shadow", "Shadow")}
      <Part title="Texture">
        <Select
          label="Surface"
          showLabel
          value={texture.kind}
          options={surfaces}
          onChange={(kind) => (kind === "none" ? set({ texture: undefined }) : setTexture({ kind }))}
        />
        {texture.kind !== "none" && (
          <div className="vm3-two">
            <Slider label="Scale" min={10} max={400} format={percentText} {...ofTexture("scale")} />
            <Slider
              label="Depth"
              min={-100}
              max={100}
              centre={0}
              format={percentText}
              {...ofTexture("depth")}
            />
          </div>
        )}
      </Part>
    </div>
  );
}

interface PaintPartProps extends Pick<EffectsProps, "onStart" | "onEnd"> {
  readonly title: string;
  readonly value: BevelPaint;
  readonly usual: BevelPaint["blend"];
  readonly onChange: (patch: Partial<BevelPaint>) => void;
}

function PaintPart({ title, value, usual, onChange, ...gesture }: PaintPartProps) {
  const field = fieldsOf({ ...value, blend: value.blend ?? usual }, onChange, gesture);
  return (
    <Part title={title}>
      <div className="vm3-two">
        <ColourField label="Colour" {...field("color")} />
        <ShareSlider label="Opacity" {...field("opacity")} />
      </div>
      <Select label="Blend" showLabel options={blends} {...field("blend")} />
    </Part>
  );
}
