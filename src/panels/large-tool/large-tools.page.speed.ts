import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { edgeDefaults } from "../../photo/cut-out/refine-edge.ts";
import { edgeSource, refineMask } from "../../photo/cut-out/refine-mask.ts";
import { LiquifyField } from "../../photo/liquify/liquify-field.ts";
import { createBender } from "../../render/bend/bend.ts";
import { bendPicture } from "../../render/bend/bend-picture.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { loadPuppetPreview } from "../puppet-warp/puppet-preview.ts";

function photo(width: number, height: number): HTMLCanvasElement {
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  for (let stripe = 0; stripe < 60; stripe++) {
    context.fillStyle = `hsl(${stripe * 41} 50% 50%)`;
    context.fillRect((stripe * width) / 60, 0, width / 60, height);
  }
  return canvas;
}

const brush = { size: 107, pressure: 50, rate: 60 };

function bentEverywhere(): LiquifyField {
  const field = new LiquifyField(960, 640);
  field.dab("twirl", { x: 480, y: 320 }, { x: 0, y: 0 }, { ...brush, size: 1300 });
  return field;
}

export default [
  {
    name: "liquify: a dab and what it shows",
    limit: 16,
    measure() {
      const canvas = photo(1600, 1067);
      const field = new LiquifyField(960, 640);
      const bender = createBender(canvas, field);
      return medianTime(() => {
        const { x, y, w, h } = field.dab("warp", { x: 480, y: 320 }, { x: 9, y: 4 }, brush);
        bender.take(field, y, y + h);
        const part = {
          x: Math.floor(x / 0.6),
          y: Math.floor(y / 0.6),
          w: Math.ceil(w / 0.6),
          h: Math.ceil(h / 0.6),
        };
        context2D(canvas).putImageData(bender.draw(part), part.x, part.y);
      }, 15);
    },
  },
  {
    name: "liquify: 24 megapixels, all of them bent",
    limit: 1000,
    measure() {
      const [canvas, field] = [photo(6000, 4000), bentEverywhere()];
      return medianTime(() => bendPicture(canvas, field), 3);
    },
  },
  {
    name: "puppet warp: a pin is dragged",
    limit: 20,
    async measure() {
      const preview = await loadPuppetPreview(photo(1800, 1200));
      const pins = [200, 900, 1600].map((x, place) => ({
        id: `${place}`,
        from: { x, y: 600 },
        to: { x, y: 600 + 90 * place },
      }));
      return medianTime(() => preview.draw(pins, 44), 9);
    },
  },
  {
    name: "select and mask: from a slider to the matte",
    limit: 150,
    async measure() {
      const colour = photo(2400, 1600);
      const masked = photo(2400, 1600);
      context2D(masked).clearRect(1200, 0, 1200, 1600);
      const source = edgeSource(colour, masked);
      const marks = { w: 1, h: 1, data: new Uint8Array(1) };
      let contrast = 0;
      return medianTime(() => {
        const settings = { ...edgeDefaults, contrast: contrast++ };
        return refineMask(source, { marks, painted: 0, settings }, 760);
      }, 7);
    },
  },
] satisfies Figure[];
