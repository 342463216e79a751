/*
 * Measures how long the waveform of a ten-minute clip takes to draw in a page, and exports that as
 * a figure with its limit. The peaks are worked out once, before the timing starts, so only laying
 * the canvas and drawing count.
 */
import { type Figure, medianTime } from "../../../../../tests/bench/figure.ts";
import { waveformPeaks } from "../../../../media/sound/waveform.ts";
import { newClip } from "../../../model/records/clip.ts";
import { sampleMedia } from "../../../model/sample-film.ts";
import { layCanvas } from "../view/strip.ts";
import { drawWaveform } from "./waveform.ts";

const seconds = 600;
const fps = 30;

/** The slowest of several zooms, from the whole clip in the window to single frames */
async function slowestZoom(): Promise<number> {
  const sampleRate = 8000;
  const channel = Float32Array.from({ length: seconds * sampleRate }, (_, index) => Math.sin(index / 9));
  const peaks = waveformPeaks({ sampleRate, channels: [channel, channel] });
  const media = { ...sampleMedia.music, duration: seconds };
  const fades = { fadeIn: 300, fadeOut: 300 };
  const clip = newClip("audio", "A1", 0, seconds * fps, { media: media.id, ...fades });
  const canvas = document.createElement("canvas");
  document.body.append(canvas);
  const times: number[] = [];
  // The clip has 18000 frames: the first zoom, about 0.09 pixels a frame, fits it into 1600
  // pixels, while the last shows 40 frames.
  for (const ppf of [1600 / clip.length, 0.5, 4, 40]) {
    const stretch = { from: 0, to: 1600 };
    const scale = { ppf, fps, height: 58 };
    const time = await medianTime(() => {
      const context = layCanvas(canvas, stretch, scale.height);
      drawWaveform(context, clip, media, stretch, scale, peaks);
      // Reading a pixel back makes the browser finish the drawing within the measured time.
      context.getImageData(0, 0, 1, 1);
    }, 9);
    times.push(time);
  }
  canvas.remove();
  return Math.max(...times);
}

const figures: Figure[] = [
  { name: "Timeline: waveform of ten minutes of stereo", limit: 5, measure: slowestZoom },
];

export default figures;
