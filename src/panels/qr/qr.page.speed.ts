import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { plainSpec } from "../../design/qr/spec.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { designCode, drawCode } from "./code-preview.ts";
import { readCode } from "./read-code.ts";

export default [
  {
    name: "QR code: picture and verdict after the pause",
    limit: 50,
    measure() {
      const images = new ImageCache();
      let letters = 0;
      return medianTime(async () => {
        const content = { type: "link", url: `ploverandtide.example/saltmoth/${letters++}` } as const;
        const { doc, payload } = designCode({ ...plainSpec, dots: "fluid", eyeFrame: "rounded", content });
        const text = await readCode(await drawCode(doc, "#ffffff", images));
        if (text !== payload) throw new Error("The code wasn't read.");
      }, 15);
    },
  },
] satisfies Figure[];
