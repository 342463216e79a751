/*
 * Adds, edits and removes the effects that belong to one clip. Whether `audioFx` is there decides
 * between the panel and the button that adds it; there is no separate switch.
 */
import { Button, PanelSection } from "../../../kit/index.ts";
import { updateClip } from "../../model/operations/changes.ts";
import { type AudioFx, createAudioFx } from "../../model/records/audio-effects.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { useKivo } from "../editor/context.ts";
import { AudioEffects } from "./audio-effects.tsx";

/** Effects that only this clip has */
export function ClipEffects({ clip }: { readonly clip: KivoClip }) {
  const { change, gesture } = useKivo();
  // Undefined takes the effects away, which is more than switching all of them off: the clip then
  // has no settings to show. The name goes along with the change to the project.
  const set = (audioFx: AudioFx | undefined, name: string) =>
    change((project) => updateClip(project, clip.id, { audioFx } as Partial<KivoClip>), name);
  const { audioFx } = clip;
  // The title is the same for every clip, so the id carries the clip's own.
  return (
    <PanelSection title="Clip effects" id={`Clip effects ${clip.id}`} fresh defaultOpen={!!audioFx}>
      <div className="kv-clip-effects">
        {audioFx ? (
          <>
            <AudioEffects fx={audioFx} gesture={gesture} onChange={(fx) => set(fx, "Clip effects")} />
            <Button kind="quiet" icon="trash" onClick={() => set(undefined, "Remove clip effects")}>
              Remove clip effects
            </Button>
          </>
        ) : (
          <Button kind="quiet" icon="plus" onClick={() => set(createAudioFx(), "Add clip effects")}>
            Add effects to this clip
          </Button>
        )}
      </div>
    </PanelSection>
  );
}
