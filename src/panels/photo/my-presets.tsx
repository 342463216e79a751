import { useState } from "react";
import { defaultAdjustments } from "../../design/adjustments.ts";
import { askForText, Button, notify, PanelSection } from "../../kit/index.ts";
import {
  deletePhotoPreset,
  loadPhotoPresets,
  mostPresets,
  type PhotoPreset,
  savePhotoPreset,
} from "../../photo/presets/photo-presets.ts";
import { adjusting, type LookEdit, type StudioHost } from "./studio-photo.ts";

/** The preset's look in place of the photo's; what a preset never holds, such as masks, stays. */
export const withPreset =
  ({ adjustments, filters }: PhotoPreset): LookEdit =>
  (edits) => ({
    ...adjusting({ ...defaultAdjustments(), ...adjustments })(edits),
    ...(filters && { filters }),
  });

/** Looks that the user has saved, for any photo */
export function MyPresets({ host }: { readonly host: StudioHost }) {
  const [presets, setPresets] = useState(loadPhotoPresets);
  const save = async () => {
    const name = await askForText({
      title: "Name this preset",
      label: "Name",
      value: "My look",
      action: "Save",
    });
    const layer = host.layer();
    if (!name || !layer) return;
    const { adjustments, filters } = layer;
    const isSaved = savePhotoPreset(name, {
      ...(adjustments && { adjustments }),
      ...(filters && { filters }),
    });
    const now = loadPhotoPresets();
    setPresets(now);
    if (isSaved) notify(`Preset “${name}” saved.`);
    else if (now.length >= mostPresets)
      notify(`There is room for ${mostPresets} presets. Delete one by “Manage…” first.`, "error");
    else notify("The preset couldn't be saved: there is no room left for settings.", "error");
  };
  const manage = async () => {
    const [first] = presets;
    const name = await askForText({
      title: "Delete which preset?",
      label: "Name",
      value: first!.name,
      action: "Delete",
    });
    if (!name) return;
    deletePhotoPreset(name);
    setPresets(loadPhotoPresets());
  };
  return (
    <PanelSection id="photo-presets" title="My presets" defaultOpen={false}>
      {presets.length ? (
        <div className="vm3-chips">
          {presets.map((preset) => (
            <Button key={preset.name} kind="quiet" onClick={() => host.edit(withPreset(preset))}>
              {preset.name}
            </Button>
          ))}
        </div>
      ) : (
        <p className="vm3-hint">Save a look you love, then apply it to any photo in one click.</p>
      )}
      <div className="vm3-chips">
        <Button kind="quiet" icon="plus" onClick={save}>
          Save current look
        </Button>
        {presets.length > 0 && (
          <Button kind="quiet" onClick={manage}>
            Manage…
          </Button>
        )}
      </div>
    </PanelSection>
  );
}
