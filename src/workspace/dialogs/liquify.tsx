/*
 * Joins the liquify dialog to the design's pixels. usePixels supplies the picture to show and the
 * board and layer it belongs to; the field that the dialog returns is then run through bendPicture
 * by changePixels.
 */
import type { DialogProps } from "../../panels/dialogs.ts";
import { LiquifyDialog } from "../../panels/liquify/liquify-dialog.tsx";
import { bendPicture } from "../../render/bend/bend-picture.ts";
import { changePixels } from "../commands/pixel-tools/change-pixels.ts";
import { useWorkspace } from "../workspace.ts";
import { usePixels } from "./use-pixels.ts";

/** Bends the picture that is selected when it opens. */
export function Liquify({ onClose }: DialogProps) {
  const workspace = useWorkspace();
  const { place, name, page, picture } = usePixels(onClose);
  return (
    <LiquifyDialog
      name={name}
      page={page}
      picture={picture}
      onClose={onClose}
      onApply={async (field) => {
        await changePixels(workspace, {
          ...place,
          tag: "liquified",
          failure: "That picture couldn't be bent. Please try again.",
          // This `picture` is the one changePixels passes in, and it hides the outer one that the
          // dialog shows.
          work: ({ picture, expect }) => bendPicture(picture, field, expect),
        });
      }}
    />
  );
}
