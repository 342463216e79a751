/*
 * Turns a designed sound into a WAV file and places it in the film as an audio clip. The samples
 * are made and encoded, written by the desktop host, and probed like any other file; then one
 * project change adds both the media and its clip. The new clip is selected once that change has
 * gone through. Without a host, or when no usable file comes of it, nothing is added.
 */
import { errorText } from "../../../../base/error-text.ts";
import { desktop } from "../../../../bridge/desktop.ts";
import { notify } from "../../../../kit/index.ts";
import { probeMediaFile } from "../../../engine/media/probe-media-file.ts";
import {
  defaultSoundControls,
  type SoundControls,
  type SoundKind,
  soundDesignerPresets,
} from "../../../engine/sound/designer/presets.ts";
import { makeSound } from "../../../engine/sound/tools/sound-work.ts";
import { encodeWav } from "../../../engine/sound/tools/wav.ts";
import { findFreeTrack } from "../../../model/operations/changes.ts";
import { addClip } from "../../../model/operations/placing.ts";
import { newClip } from "../../../model/records/clip.ts";
import { nameWithoutEnding } from "../../../model/records/media.ts";
import { editedTrack, landingOf } from "../../commands/reach.ts";
import type { KivoEditor } from "../../editor/context.ts";

/** Makes a sound, writes it down as a file of its own, and lays it into the film: at the playhead, or at `frame`. */
export async function addGeneratedSound(
  editor: KivoEditor,
  kind: SoundKind,
  controls: SoundControls = defaultSoundControls(kind),
  frame: number = landingOf(editor),
): Promise<void> {
  const host = desktop().kivo;
  if (!host) return;
  const name = soundDesignerPresets.find(({ id }) => id === kind)?.name ?? kind;
  // The last three digits of the seed tell variants apart: a seed of 48213 gives 213.
  const file = `${name} ${controls.seed % 1000}.wav`;
  try {
    const record = await host.writeGenerated(file, encodeWav(await makeSound(kind, controls)));
    const media = record && (await probeMediaFile(record));
    if (!media) return;
    let id = "";
    // The length and the free track are worked out from the project handed in here, not from one
    // read before the slow writing and probing.
    const isThere = await editor.changeLater((project) => {
      // At least one frame: 0.01 seconds at 30 frames a second would round to none.
      const length = Math.max(1, Math.round(media.duration * project.fps));
      const known = { ...project, media: [...project.media, { ...media, generated: true }] };
      const found = findFreeTrack(known, "audio", frame, length, editedTrack(editor));
      const clip = newClip("audio", found.track, frame, length, {
        media: media.id,
        name: nameWithoutEnding(media.name),
      });
      // The clip exists only inside the change, so its id is carried out for the selection below.
      id = clip.id;
      return addClip(found.project, clip);
    }, `Add ${media.name}`);
    if (isThere) editor.selectNew([id]);
  } catch (error) {
    notify(errorText(error, "That sound couldn't be written."), "error");
  }
}
