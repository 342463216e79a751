import { isTextField } from "../../base/text-field.ts";
import { isModalOpen } from "./stack.ts";

/**
 * Do fields, lists, menus or an open dialog keep the key from what lies under them? The host's dialogs are drawn in
 * a tree of their own: whoever hears a key before them sees that tree as the target, not the field in it.
 */
export const keepsKeys = (target: EventTarget | null): boolean =>
  isModalOpen() ||
  isTextField(target) ||
  (target instanceof Element &&
    (target.shadowRoot !== null || target.closest("[role=menu], [role=listbox]") !== null));
