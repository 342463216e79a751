import { Tooltips } from "../floating/tooltips.tsx";
import { Questions } from "./questions.tsx";
import { Toasts } from "./toasts.tsx";

/** The place of questions, toasts and tooltips: once in the page, inside the element that carries the accent. */
export function Overlays() {
  return (
    <>
      <Questions />
      <Toasts />
      <Tooltips />
    </>
  );
}
