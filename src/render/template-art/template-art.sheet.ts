import { designFromArtboards } from "../../design/document.ts";
import { layersFromSpecs } from "../../design/templates/template-layers.ts";
import { pageSample } from "../artboard/sample-sheet.ts";
import { artPage, scenes } from "./art-page.ts";
import { charts } from "./charts.ts";
import { people } from "./people.ts";
import { tones } from "./tones.ts";

const sample = (name: string) => {
  const page = artPage(name);
  return pageSample(
    name,
    () => designFromArtboards([{ ...page, layers: layersFromSpecs(page.layers) }]),
    0.75,
  );
};

export default [
  ...Object.keys(charts).map((id) => sample(`${id}-75`)),
  ...Object.keys(people).map((id) => sample(`${id}-70`)),
  ...Object.keys(scenes).flatMap((id, n) => [
    sample(`${id}-${Object.keys(tones)[n % 7]}-80`),
    sample(`${id}-${Object.keys(tones)[(n + 3) % 7]}-130`),
  ]),
];
