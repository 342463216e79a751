import { isTextField } from "../../base/text-field.ts";

/**
 * On Linux a middle click pastes whatever text was marked last, anywhere in the system. Beside text fields that button
 * moves the view, and a paste would bring such a text into the work.
 */
export function keepMiddlePastesInFields(): () => void {
  const released = (event: MouseEvent) => {
    if (event.button === 1 && !isTextField(event.target)) event.preventDefault();
  };
  window.addEventListener("mouseup", released, true);
  return () => window.removeEventListener("mouseup", released, true);
}
