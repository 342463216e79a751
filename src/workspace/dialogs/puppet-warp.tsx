/*
 * Joins the puppet warp dialog to the design's pixels. The dialog works on the picture from
 * usePixels and hands back a field, which changePixels applies to the same board and layer by way
 * of bendPicture.
 */
import type { DialogProps } from "../../panels/dialogs.ts";
import { PuppetWarpDialog } from "../../panels/puppet-warp/puppet-warp-dialog.tsx";
import { bendPicture } from "../../render/bend/bend-picture.ts";
import { changePixels } from "../commands/pixel-tools/change-pixels.ts";
import { useWorkspace } from "../workspace.ts";
import { usePixels } from "./use-pixels.ts";

/** Bends the picture that is selected when it opens, by pins. */
export function PuppetWarp({ onClose }: DialogProps) {
  const workspace = useWorkspace();
  const { place, name, page, picture } = usePixels(onClose);
  return (
    <PuppetWarpDialog
      name={name}
      page={page}
      picture={picture}
      onClose={onClose}
      onApply={async (field) => {
        await changePixels(workspace, {
          ...place,
          tag: "puppet warp",
          failure: "That picture couldn't be bent. Please try again.",
          // The field comes from the dialog, but the pixels it bends are those that changePixels
          // passes in, not the outer `picture`.
          work: ({ picture, expect }) => bendPicture(picture, field, expect),
        });
      }}
    />
  );
}
