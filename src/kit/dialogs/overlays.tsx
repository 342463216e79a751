import { useEffect } from "react";
import { giveBackFocus } from "../feel/give-back-focus.ts";
import { Tooltips } from "../floating/tooltips.tsx";
import { Questions } from "./questions.tsx";
import { Toasts } from "./toasts.tsx";

/**
 * The place of questions, toasts and tooltips: once in the page, inside the element that carries the accent. With
 * them comes the rule for the focus after a click.
 */
export function Overlays() {
  useEffect(giveBackFocus, []);
  return (
    <>
      <Questions />
      <Toasts />
      <Tooltips />
    </>
  );
}
