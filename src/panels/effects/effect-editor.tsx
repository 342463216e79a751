import type {
  BlendMode,
  GlowEffect,
  GradientOverlayEffect,
  LayerEffects,
  ShadowEffect,
  StrokeEffect,
} from "../../design/records/index.ts";
import { ColourField, SegmentedControl, Select, Slider } from "../../kit/index.ts";
import { FillEditor } from "../../pickers/fill-editor/fill-editor.tsx";
import { fieldsOf } from "../../pickers/parts/fields-of.ts";
import { ShareSlider } from "../../pickers/parts/share-slider.tsx";
import { blendOptions, degreesText, percentText } from "../../pickers/parts/texts.ts";
import { BevelEditor } from "./bevel-editor.tsx";
import { type EffectKey, type EffectsProps, usualEffect, withEffect } from "./effect-edits.ts";
import { HalftoneEditor } from "./halftone-editor.tsx";

interface EffectEditorProps extends EffectsProps {
  readonly kind: EffectKey;
}

/** All settings of one effect. Any change switches it on. */
export function EffectEditor({ kind, ...props }: EffectEditorProps) {
  if (kind === "bevel") return <BevelEditor {...props} />;
  if (kind === "halftone") return <HalftoneEditor {...props} />;
  return <PlainEffect kind={kind} {...props} />;
}

const positions = [
  { value: "outside", label: "Outside" },
  { value: "center", label: "Centre" },
  { value: "inside", label: "Inside" },
] as const;

const blends = blendOptions(
  "normal",
  "multiply",
  "screen",
  "overlay",
  "soft-light",
  "color-dodge",
  "color-burn",
  "darken",
  "lighten",
  "difference",
  "color",
  "luminosity",
);

const usualBlend = (kind: EffectKey): BlendMode =>
  kind.includes("Shadow") ? "multiply" : kind.includes("Glow") ? "screen" : "normal";

/** The effects differ only in which of these they have. */
type Fields = Partial<ShadowEffect & GlowEffect & StrokeEffect & GradientOverlayEffect>;

function PlainEffect({ kind, effects, onEdit, onStart, onEnd }: EffectEditorProps) {
  const effect = (effects?.[kind] ?? usualEffect(kind)) as Fields;
  const set = (patch: Fields) => onEdit(withEffect(kind, patch as NonNullable<LayerEffects[typeof kind]>));
  const gesture = { onStart, onEnd };
  const field = fieldsOf<Fields>(effect, set, gesture);
  const range = (
    key: "angle" | "distance" | "blur" | "size" | "spread",
    label: string,
    min: number,
    max: number,
    format?: (value: number) => string,
  ) =>
    effect[key] !== undefined && (
      <Slider
        label={label}
        min={min}
        max={max}
        {...(format && { format })}
        {...field(key)}
        value={effect[key]}
      />
    );
  return (
    <div className="vm3-effect-editor">
      {effect.gradient && (
        <FillEditor
          label="Gradient"
          onlyGradient
          colour=""
          gradient={effect.gradient}
          onColour={() => {}}
          onGradient={(gradient) => gradient && set({ gradient })}
          {...gesture}
        />
      )}
      <div className="vm3-two">
        {effect.color !== undefined && (
          <ColourField label="Colour" {...field("color")} value={effect.color} />
        )}
        <ShareSlider label="Opacity" {...field("opacity")} />
        {range("angle", "Light angle", -180, 180, degreesText)}
        {range("distance", "Distance", 0, 200)}
        {range("blur", "Softness", 0, 200)}
        {range("size", "Size", 0, kind === "stroke" ? 80 : 200)}
        {/* What lies inside the layer doesn't spread. */}
        {!kind.startsWith("inner") && range("spread", "Spread", 0, 100, percentText)}
        {kind !== "stroke" && (
          <Select
            label="Blend"
            showLabel
            options={blends}
            {...field("blend")}
            value={effect.blend ?? usualBlend(kind)}
          />
        )}
      </div>
      {effect.position && (
        <SegmentedControl
          label="Stroke position"
          options={positions}
          {...field("position")}
          value={effect.position}
        />
      )}
    </div>
  );
}
