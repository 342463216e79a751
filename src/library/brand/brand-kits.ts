/*
 * Keeps the list of brand kits and the chosen one in a shared store, in step with local storage.
 * Changes pass through keepKit, which takes a whole kit, puts it into the store and then saves it;
 * readKits goes the other way and replaces the list with what is stored. After a save or a delete
 * the favourites are loaded again, as other parts of the editor draw on them.
 */
import { errorText } from "../../base/error-text.ts";
import { newID } from "../../base/id.ts";
import { createStore } from "../../base/store.ts";
import { newBrandKit } from "../../design/brand-kit.ts";
import { designPalette } from "../../design/design-summary.ts";
import { pictureSizeLimits, pictureTooLargeMessage } from "../../design/picture-intake.ts";
import type { BrandKit, BrandLogo, Design } from "../../design/records/index.ts";
import { takeInPicture } from "../../formats/picture/import-picture.ts";
import { notify } from "../../kit/index.ts";
import { loadFavouriteBrandKits } from "../../store/favourites.ts";
import { deleteVembleBrandKit, listVembleBrandKits, saveVembleBrandKit } from "../../store/local-store.ts";

export const mostColours = 16;

interface BrandKits {
  readonly kits: readonly BrandKit[];
  readonly chosen: string | null;
}

/** The user's kits by name, and the one that the panel shows */
export const brandKits = createStore<BrandKits>({ kits: [], chosen: null });

export const chosenKit = ({ kits, chosen }: BrandKits): BrandKit | undefined =>
  kits.find(({ id }) => id === chosen);

export async function readKits(): Promise<void> {
  // When the kits can't be listed, the store keeps what it had.
  const kits = await listVembleBrandKits().catch(() => null);
  if (!kits) return;
  const { chosen } = brandKits.get();
  // The choice survives a new read if its kit is still there; otherwise it falls to the first kit,
  // or to null when there is none.
  brandKits.set({ kits, chosen: kits.some(({ id }) => id === chosen) ? chosen : (kits[0]?.id ?? null) });
}

/** Shows at once, and goes to every colour picker and font list when it is stored. */
export async function keepKit(kit: BrandKit): Promise<void> {
  // Replaces the kit with the same id or adds a new one, so callers hand over a complete kit, not
  // just the changed fields.
  const others = brandKits.get().kits.filter(({ id }) => id !== kit.id);
  const kits = [...others, kit].sort((a, b) => a.name.localeCompare(b.name));
  brandKits.set({ kits, chosen: kit.id });
  try {
    await saveVembleBrandKit(kit);
    await loadFavouriteBrandKits();
  } catch (error) {
    notify(errorText(error, `The ${kit.name} kit couldn't be saved.`));
  }
}

export const addKit = (): Promise<void> => {
  const { length } = brandKits.get().kits;
  return keepKit(newBrandKit(length ? `Pen name ${length + 1}` : undefined));
};

export async function deleteKit({ id, name }: BrandKit): Promise<void> {
  try {
    await deleteVembleBrandKit(id);
  } catch (error) {
    notify(errorText(error, `The ${name} kit couldn't be deleted.`));
  }
  // Also runs after a failed delete, so the list shows what is really stored.
  await readKits();
  await loadFavouriteBrandKits();
}

/** The kit with the design's colours after its own, each once */
export function withDesignColours(kit: BrandKit, design: Design): BrandKit {
  const found = designPalette(design).filter((colour) => /^#[0-9a-f]{6}$/.test(colour));
  // In lower case like the colours found, or "#FFFAF1" and "#fffaf1" would count as two.
  const own = kit.colours.map((colour) => colour.toLowerCase());
  // The kit's own colours come first and so are the last to be cut: with 4 of its own, at most 12
  // are taken from the design.
  return { ...kit, colours: [...new Set([...own, ...found])].slice(0, mostColours) };
}

export async function addLogo(kit: BrandKit, file: File): Promise<void> {
  const limit = pictureSizeLimits.logo;
  if (file.size > limit) {
    notify(pictureTooLargeMessage(file.name, limit));
    return;
  }
  try {
    const { source: src } = await takeInPicture(file.name, file);
    const logo: BrandLogo = { id: newID(), name: file.name, src };
    // The kit may have been edited while the picture was read, so the logo is added to its present
    // state, not to the one passed in.
    const now = brandKits.get().kits.find(({ id }) => id === kit.id) ?? kit;
    await keepKit({ ...now, logos: [...now.logos, logo] });
  } catch (error) {
    notify(errorText(error, `${file.name} couldn't be read.`));
  }
}
