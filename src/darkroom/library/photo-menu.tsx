/*
 * Turns the active photo and the library's state into the items of a context menu. Ticks and
 * disabled entries are read from that one photo, while most changes go to all targets. The acts
 * from photo-acts are wrapped as menu items and run through runAct, so their failures end in a
 * notice.
 */
import { MenuAt, type MenuItem } from "../../kit/index.ts";
import { colourLabels, type PhotoRecord } from "../../photo/library/photo-record.ts";
import { copiedPhotoEdits } from "../../photo/presets/photo-presets.ts";
import type { Library } from "./library.ts";
import {
  copyEdits,
  type PhotoDoors,
  pasteEdits,
  photoActs,
  removePhotos,
  resetEdits,
  runAct,
} from "./photo-acts.ts";
import { useLibrary, useLibraryState } from "./use-library.ts";

interface PhotoMenuProps extends PhotoDoors {
  /** Page pixels */
  readonly at: { readonly x: number; readonly y: number };
  readonly close: () => void;
}

/** All that keys and panels do with the photos in hand, where the pointer is. */
export function PhotoMenu({ at, close, ...doors }: PhotoMenuProps) {
  const library = useLibrary();
  const photo = useLibraryState((state) => library.active(state));
  return photo ? <MenuAt anchor={at} items={itemsFor(library, photo, doors)} close={close} /> : null;
}

function itemsFor(library: Library, photo: PhotoRecord, doors: PhotoDoors): MenuItem[] {
  const { rating, flag, label } = photo;
  // With a picked photo active and unpicked ones selected beside it, Pick sends null to all of
  // them, since the active photo alone decides the direction.
  const change = (patch: Partial<PhotoRecord>) => void library.change(library.targets(), patch);
  // Splits by position: Develop has to stay first in photoActs, or another act takes its place at
  // the top.
  const [develop, ...others] = photoActs(library, photo, doors).map((act) => ({
    label: act.label,
    ...(act.key && { shortcut: act.key }),
    action: () => void runAct(act),
  }));
  // A loupe that isn't null means one photo is open already, so the entry that opens it is
  // dropped.
  const isAlone = library.state.get().loupe !== null;
  return [
    develop,
    ...(isAlone ? [] : [{ label: "Look closer", shortcut: "E", action: () => library.openLoupe() }]),
    "divider",
    {
      label: "Rating",
      items: [0, 1, 2, 3, 4, 5].map((stars) => ({
        label: "★".repeat(stars) || "None",
        shortcut: `${stars}`,
        checked: rating === stars,
        // Sets the rating and never toggles it; zero stars make an empty text, which falls back to
        // "None".
        action: () => change({ rating: stars }),
      })),
    },
    {
      label: "Colour label",
      items: colourLabels.map(({ id, name, swatch, key }) => ({
        label: name,
        swatch,
        ...(key && { shortcut: key }),
        checked: label === id,
        // Choosing the label that is ticked sends null and so takes it away.
        action: () => change({ label: label === id ? null : id }),
      })),
    },
    {
      label: "Pick",
      shortcut: "P",
      checked: flag === "pick",
      action: () => change({ flag: flag === "pick" ? null : "pick" }),
    },
    {
      label: "Reject",
      shortcut: "X",
      checked: flag === "reject",
      action: () => change({ flag: flag === "reject" ? null : "reject" }),
    },
    "divider",
    { label: "Copy edits", action: () => copyEdits(photo) },
    { label: "Paste edits", disabled: !copiedPhotoEdits(), action: () => void pasteEdits(library) },
    { label: "Reset edits", disabled: !photo.edits, action: () => void resetEdits(library) },
    "divider",
    ...others,
    "divider",
    {
      label: "Remove from library…",
      shortcut: "⌫",
      danger: true,
      action: () => void removePhotos(library),
    },
  ];
}
