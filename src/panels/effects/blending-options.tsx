import type { BlendIf, BlendMode, FourStops, Layer, LayerPatch } from "../../design/records/index.ts";
import { Select } from "../../kit/index.ts";
import { BlendModePicker } from "../../pickers/blend-mode-picker/blend-mode-picker.tsx";
import { Part } from "../../pickers/parts/part.tsx";
import { ShareSlider } from "../../pickers/parts/share-slider.tsx";
import { BlendIfSlider } from "./blend-if-slider.tsx";

interface BlendingOptionsProps {
  readonly layer: Layer;
  readonly onSet: (patch: LayerPatch) => void;
  /** The blend mode pointed at, or null */
  readonly onHover: (mode: BlendMode | null) => void;
}

const channels = [
  { value: "gray", label: "Grey" },
  { value: "red", label: "Red" },
  { value: "green", label: "Green" },
  { value: "blue", label: "Blue" },
] as const;

const everything: FourStops = [0, 0, 255, 255];
const usual: BlendIf = { channel: "gray", self: everything, under: everything };

/** How the layer lies over what is below it */
export function BlendingOptions({ layer, onSet, onHover }: BlendingOptionsProps) {
  const blendIf = { ...usual, ...layer.blendIf };
  const setBlendIf = (patch: Partial<BlendIf>) => onSet({ blendIf: { ...blendIf, ...patch } });
  const percent = (field: "opacity" | "fillOpacity", label: string) => (
    <ShareSlider label={label} value={layer[field]} onChange={(value) => onSet({ [field]: value })} />
  );
  return (
    <>
      <Part title="General blending">
        <div className="vm3-two">
          <BlendModePicker
            value={layer.blendMode}
            onPreview={onHover}
            onChange={(blendMode) => onSet({ blendMode })}
          />
          {percent("opacity", "Opacity")}
        </div>
      </Part>
      <Part title="Advanced blending">
        {percent("fillOpacity", "Fill opacity")}
        <p className="vm3-hint">
          Fill opacity fades the layer itself but keeps its effects at full strength.
        </p>
      </Part>
      <Part title="Blend if">
        <Select
          label="Channel"
          showLabel
          value={blendIf.channel}
          options={channels}
          onChange={(channel) => setBlendIf({ channel })}
        />
        <BlendIfSlider
          label="This layer"
          value={blendIf.self}
          channel={blendIf.channel}
          onChange={(self) => setBlendIf({ self })}
        />
        <BlendIfSlider
          label="Underlying layer"
          value={blendIf.under}
          channel={blendIf.channel}
          onChange={(under) => setBlendIf({ under })}
        />
      </Part>
    </>
  );
}
