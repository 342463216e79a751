/*
 * The worker's end of the pool: runs one task at a time through synthesis or measuring, chosen by
 * `kind`.
 */
import { answerRequests } from "../../../../base/worker-pool.ts";
import type { PcmAudio } from "../../../../media/sound/pcm.ts";
import type { SoundControls, SoundKind } from "../designer/presets.ts";
import { synthesizeSound } from "../designer/synthesize-sound.ts";
import { type LoudnessResult, measureLoudness } from "./loudness.ts";

export type SoundTask =
  | { readonly kind: "make"; readonly sound: SoundKind; readonly controls: SoundControls }
  | { readonly kind: "measure"; readonly audio: PcmAudio };
/**
 * Answers carry no `kind`. Only audio has `channels`, and by that its buffers are listed for the
 * reply; a loudness result lists none.
 */
export type SoundAnswer = PcmAudio | LoudnessResult;

answerRequests<SoundTask, SoundAnswer>(
  (task) => (task.kind === "make" ? synthesizeSound(task.sound, task.controls) : measureLoudness(task.audio)),
  (answer) => ("channels" in answer ? answer.channels.map(({ buffer }) => buffer) : []),
);
