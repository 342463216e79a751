import { bytesToBase64 } from "../../../../base/data-url.ts";
import { libraryCatalogue } from "./catalogue.ts";
import { pictureFile, takePicture } from "./item-pictures.ts";
import { allPoses } from "./pose-figures.ts";

const pictured = [...libraryCatalogue.filter(({ make, effect }) => make || effect), ...allPoses()];

export const picturedKeys = (): string[] => pictured.map(({ key }) => key);

/** What `npm run art -- items` writes into files: the item on its own small stage */
export async function drawItemPicture(key: string): Promise<[file: string, webp: string]> {
  const picture = await takePicture(pictured.find((item) => item.key === key)!, {
    tier: "high",
    samples: 16,
  });
  return [pictureFile(key), bytesToBase64(new Uint8Array(await picture.arrayBuffer()))];
}
