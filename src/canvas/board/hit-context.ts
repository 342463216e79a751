import type { HitContext } from "./hit-tests.ts";
import type { Board } from "./types.ts";

export const hitContext = ({ editor }: Board): HitContext => ({
  doc: editor.state.get().doc,
  images: editor.images,
  zoom: editor.state.get().view.zoom,
});
