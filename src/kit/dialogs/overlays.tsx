import { useEffect } from "react";
import { leadArrows } from "../feel/arrow-groups.ts";
import { keepComposingKeys } from "../feel/composing-keys.ts";
import { giveBackFocus } from "../feel/give-back-focus.ts";
import { loseLatePresses } from "../feel/late-presses.ts";
import { keepMiddlePastesInFields } from "../feel/middle-presses.ts";
import { Tooltips } from "../floating/tooltips.tsx";
import { Questions } from "./questions.tsx";
import { Toasts } from "./toasts.tsx";

/**
 * The place of questions, toasts and tooltips: once in the page, inside the element that carries the accent. With
 * them come the rules for the focus after a click, for arrows in lists, for the second half of double clicks, for
 * middle clicks and for the keys of input methods.
 */
export function Overlays() {
  useEffect(giveBackFocus, []);
  useEffect(leadArrows, []);
  useEffect(loseLatePresses, []);
  useEffect(keepMiddlePastesInFields, []);
  useEffect(keepComposingKeys, []);
  return (
    <>
      <Questions />
      <Toasts />
      <Tooltips />
    </>
  );
}
