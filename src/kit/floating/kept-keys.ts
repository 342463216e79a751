import { isTextField } from "../../base/text-field.ts";
import { isModalOpen } from "./stack.ts";

/** Do fields, lists, menus or an open dialog keep the key from what lies under them? */
export const keepsKeys = (target: EventTarget | null): boolean =>
  isModalOpen() ||
  isTextField(target) ||
  (target instanceof Element && target.closest("[role=menu], [role=listbox]") !== null);
