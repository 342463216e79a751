import { createSquare } from "../hand/new-design.ts";
import type { Studio } from "../hand/studio.ts";

const newDesign = async (studio: Studio) => {
  await studio.press("Create new");
  await createSquare(studio);
  await studio.find("Shapes").waitFor();
};

/** The main screens and how to get to each from a fresh start; `npm run look` takes their pictures. */
export const screens: Readonly<Record<string, (studio: Studio) => Promise<void>>> = {
  home: async () => undefined,
  create: (studio) => studio.press("Create new"),
  editor: newDesign,
  async selection(studio) {
    await newDesign(studio);
    await studio.press("Shapes");
    const [x, y] = await studio.point(studio.page.locator(".vm3-base"));
    await studio.drag([
      [x - 150, y - 100],
      [x + 150, y + 100],
    ]);
  },
};
