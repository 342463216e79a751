import type { ComponentType } from "react";
import type { IconName } from "../../../kit/index.ts";
import { ColorPage } from "../color/color-page.tsx";
import { DeliverPage } from "../deliver/deliver-page.tsx";
import type { PageID } from "../editor/context.ts";
import { SoundPage } from "../sound/sound-page.tsx";
import { EditPage } from "./edit-page.tsx";

/** One shows at a time, and fills all between header and page bar; what is local to the others goes. */
export const pages: Readonly<Record<PageID, { readonly icon: IconName; readonly view: ComponentType }>> = {
  edit: { icon: "edit", view: EditPage },
  color: { icon: "color", view: ColorPage },
  audio: { icon: "mixer", view: SoundPage },
  deliver: { icon: "deliver", view: DeliverPage },
};

export const pageIDs = Object.keys(pages) as PageID[];
