import { Component, type ReactNode } from "react";
import { notify } from "../../kit/index.ts";
import { closeShellDialog } from "../shell.ts";

/** A dialog that fails to draw goes, and leaves all that is behind it as it was. */
export class DialogGuard extends Component<{ readonly children: ReactNode }, { readonly failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  override componentDidCatch(): void {
    notify("That can't be shown. Please start Vemble again.", "error");
    closeShellDialog();
  }

  override render() {
    return this.state.failed ? null : this.props.children;
  }
}
