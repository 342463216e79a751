import type { ComponentType } from "react";
import type { DialogProps } from "../../panels/dialogs.ts";
import type { BendDialogProps } from "../../panels/large-tool/bend-dialog.ts";
import { useClosing } from "../../panels/large-tool/use-closing.ts";
import { LiquifyDialog } from "../../panels/liquify/liquify-dialog.tsx";
import { PuppetWarpDialog } from "../../panels/puppet-warp/puppet-warp-dialog.tsx";
import { bendPicture } from "../../render/bend/bend-picture.ts";
import { changePixels } from "../commands/pixel-tools/change-pixels.ts";
import { useWorkspace } from "../workspace.ts";
import { usePixels } from "./use-pixels.ts";

/** Bends the picture that is selected when it opens; `tag` names what came of it. */
const bending = (Dialog: ComponentType<BendDialogProps>, tag: string) =>
  function BendPicture({ onClose }: DialogProps) {
    const workspace = useWorkspace();
    const { close, signal } = useClosing(onClose);
    const { place, name, page, picture } = usePixels(onClose);
    return (
      <Dialog
        name={name}
        page={page}
        picture={picture}
        onClose={close}
        onApply={async (field) => {
          await changePixels(workspace, {
            ...place,
            tag,
            signal,
            failure: "That picture couldn't be bent. Please try again.",
            work: ({ picture, expect }) => bendPicture(picture, field, expect),
          });
        }}
      />
    );
  };

export const Liquify = bending(LiquifyDialog, "liquified");
export const PuppetWarp = bending(PuppetWarpDialog, "puppet warp");
