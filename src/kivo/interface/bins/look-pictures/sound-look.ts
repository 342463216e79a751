import { waveformPeaks } from "../../../../media/sound/waveform.ts";
import { defaultSoundControls, type SoundKind } from "../../../engine/sound/designer/presets.ts";
import { synthesizeSound } from "../../../engine/sound/designer/synthesize-sound.ts";

/** Seconds: what goes on for longer looks the same all along. */
const longest = 4;
/** Pixels from one bar to the next, of which half are bar, and free ones above and below the loudest */
const step = 12;
const margin = 24;

/** The outline of a sound as the designer makes it, in bars */
export function drawSound(kind: SoundKind, width: number, height: number): ImageBitmap {
  const controls = defaultSoundControls(kind);
  const length = Math.min(longest, controls.length);
  const { data } = waveformPeaks(synthesizeSound(kind, { ...controls, length, seed: 1 }));
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#7cb1a2";
  const bars = Math.floor((width - 2 * margin) / step);
  for (let bar = 0; bar < bars; bar++) {
    const from = Math.floor((bar / bars) * data.length);
    const to = Math.max(from + 1, Math.floor(((bar + 1) / bars) * data.length));
    const loudness = data.subarray(from, to).reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
    const high = Math.max(step / 2, loudness * (height - 2 * margin));
    context.fillRect(margin + bar * step, (height - high) / 2, step / 2, high);
  }
  return canvas.transferToImageBitmap();
}
