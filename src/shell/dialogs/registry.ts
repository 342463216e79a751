import type { ComponentType } from "react";
import type { ShellDialogProps } from "../shell.ts";
import { SizeChoice } from "./size-choice.tsx";
import { WelcomeBack } from "./welcome-back.tsx";

/** By the id that `openShellDialog` names. */
export const shellDialogs: Readonly<Record<string, ComponentType<ShellDialogProps>>> = {
  new: SizeChoice,
  restore: WelcomeBack,
};
