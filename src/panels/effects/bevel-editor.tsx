import type { BevelEffect, BevelPaint, BevelTexture } from "../../design/records/index.ts";
import { ColourField, SegmentedControl, Select, Slider } from "../../kit/index.ts";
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
  const range = (
    field: "depth" | "size" | "soften" | "angle" | "altitude",
    label: string,
    min: number,
    max: number,
    format?: (value: number) => string,
  ) => (
    <Slider
      label={label}
      min={min}
      max={max}
      value={bevel[field]}
      {...(format && { format })}
      onChange={(value) => set({ [field]: value })}
      {...gesture}
    />
  );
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
  return (
    <div className="vm3-effect-editor">
      <LookGrid
        label="Emboss looks"
        looks={lookPictures}
        onPick={(name) => onEdit(withLook(looks.find((look) => look.name === name)!.effects))}
      />
      <Part title="Structure">
        <Select
          label="Style"
          showLabel
          value={bevel.style}
          options={styles}
          onChange={(style) => set({ style })}
        />
        <SegmentedControl
          label="Technique"
          value={bevel.technique}
          options={techniques}
          onChange={(technique) => set({ technique })}
        />
        <SegmentedControl
          label="Direction"
          value={bevel.direction}
          options={directions}
          onChange={(direction) => set({ direction })}
        />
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
        <Select
          label="Edge contour"
          showLabel
          value={bevel.contour}
          options={contours}
          onChange={(contour) => set({ contour })}
        />
        <Select
          label="Gloss contour"
          showLabel
          value={bevel.gloss}
          options={contours}
          onChange={(gloss) => set({ gloss })}
        />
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
            <Slider
              label="Scale"
              min={10}
              max={400}
              value={texture.scale}
              format={percentText}
              onChange={(scale) => setTexture({ scale })}
              {...gesture}
            />
            <Slider
              label="Depth"
              min={-100}
              max={100}
              centre={0}
              value={texture.depth}
              format={percentText}
              onChange={(depth) => setTexture({ depth })}
              {...gesture}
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

const PaintPart = ({ title, value, usual, onChange, ...gesture }: PaintPartProps) => (
  <Part title={title}>
    <div className="vm3-two">
      <ColourField
        label="Colour"
        value={value.color}
        onChange={(color) => onChange({ color })}
        {...gesture}
      />
      <ShareSlider
        label="Opacity"
        value={value.opacity}
        onChange={(opacity) => onChange({ opacity })}
        {...gesture}
      />
    </div>
    <Select
      label="Blend"
      showLabel
      value={value.blend ?? usual}
      options={blends}
      onChange={(blend) => onChange({ blend })}
    />
  </Part>
);
