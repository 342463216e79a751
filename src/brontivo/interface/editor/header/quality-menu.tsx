import { Icon, Popover, useSlice } from "../../../../kit/index.ts";
import { qualityTierLabels } from "../../../stage/quality/tiers.ts";
import { graphics, preferQuality, type QualityPreference, qualityPreference } from "../../quality.ts";
import { useEditor } from "../context.ts";
import "./quality-menu.css";

const choices: readonly (readonly [value: QualityPreference, label: string, note: string])[] = [
  ["auto", "Automatic", "recommended"],
  ["low", qualityTierLabels.low, "older or integrated graphics"],
  ["balanced", qualityTierLabels.balanced, "most laptops"],
  ["high", qualityTierLabels.high, "Apple silicon, gaming"],
  ["ultra", qualityTierLabels.ultra, "fast desktop graphics"],
];

export function QualityMenu() {
  const { stats } = useEditor();
  const preference = useSlice(qualityPreference, (now) => now);
  const { framesPerSecond, tier, step } = useSlice(stats, (now) => now);
  const speed = framesPerSecond ? ` ${framesPerSecond} fps` : "";
  return (
    <Popover
      className="bv-quality right"
      icon="gauge"
      label={`${qualityTierLabels[tier]}${step ? " ↓" : ""}${speed}`}
      title="Viewport quality — exports always render at full quality"
    >
      {(close) => (
        <>
          {choices.map(([value, label, note]) => (
            <button
              type="button"
              key={value}
              aria-pressed={value === preference}
              onClick={() => {
                preferQuality(value);
                close();
              }}
            >
              <i>{value === preference && <Icon name="check" size={14} />}</i>
              <span>{label}</span>
              <small>{note}</small>
            </button>
          ))}
          <p>
            {graphics().renderer || "Unknown graphics"}
            {step > 0 && " · easing off to stay smooth"}. The viewport only draws when something changes, so
            an idle scene costs nothing. Exports always render at full quality.
          </p>
        </>
      )}
    </Popover>
  );
}
