import { Icon, useSlice } from "../../../kit/index.ts";
import { qualityTierLabels } from "../../stage/quality/tiers.ts";
import { graphics, preferredTier, qualityPreference } from "../quality.ts";

export function QualityLine() {
  const isAutomatic = useSlice(qualityPreference, (preference) => preference === "auto");
  const reason = isAutomatic ? `: ${graphics().reason.toLowerCase()}` : "";
  return (
    <footer>
      <Icon name="gauge" size={16} />
      {`Running in ${qualityTierLabels[preferredTier()]} quality${reason}. Change it any time from the gauge in the editor.`}
    </footer>
  );
}
