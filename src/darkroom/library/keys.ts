import { latinKey } from "../../base/latin-key.ts";
import { isTextField } from "../../base/text-field.ts";
import { colourLabels, type PhotoRecord } from "../../photo/library/photo-record.ts";
import type { Library } from "./library.ts";
import { removePhotos } from "./photo-acts.ts";

type Action = (library: Library) => unknown;

const flagged =
  (flag: PhotoRecord["flag"]): Action =>
  (library) =>
    library.judge({ flag });
const rated =
  (rating: number): Action =>
  (library) =>
    library.judge({ rating });

const actions: Readonly<Record<string, Action>> = {
  ...Object.fromEntries([0, 1, 2, 3, 4, 5].map((rating) => [String(rating), rated(rating)])),
  ...Object.fromEntries(
    colourLabels.flatMap(({ id, key }) => {
      const toggle: Action = (library) =>
        void library.change(library.targets(), (photo) => ({ label: photo.label === id ? null : id }));
      return key ? [[key, toggle]] : [];
    }),
  ),
  p: flagged("pick"),
  x: flagged("reject"),
  u: flagged(null),
  arrowright: (library) => library.move(1),
  arrowleft: (library) => library.move(-1),
  enter: (library) => library.state.get().module === "library" && library.openLoupe(library.chosen()[0]?.id),
  g: (library) => library.showGrid(),
  e(library) {
    library.state.patch({ module: "library" });
    library.openLoupe();
  },
  c: (library) => library.compare(),
  d: (library) => library.openDevelop(),
  delete: removePhotos,
  backspace: removePhotos,
};

/** Text fields and lists keep their keys, a slider its arrows, and a button that Tab led to its Enter. */
export function takeKey(library: Library, event: KeyboardEvent): void {
  const { target, ctrlKey, metaKey, altKey } = event;
  if (event.defaultPrevented || isTextField(target) || target instanceof HTMLSelectElement) return;
  const key = latinKey(event);
  if ((ctrlKey || metaKey) && key === "a") {
    event.preventDefault();
    library.selectAll();
    return;
  }
  if (ctrlKey || metaKey || altKey || !Object.hasOwn(actions, key)) return;
  if (target instanceof HTMLInputElement && key.startsWith("arrow")) return;
  if (key === "enter" && target instanceof Element && target.closest("button")) return;
  event.preventDefault();
  actions[key](library);
}
