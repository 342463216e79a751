import { Component, type ReactNode } from "react";
import { Button } from "../../kit/index.ts";
import { openShellDialog } from "../shell.ts";
import "./workspace-guard.css";

/** A workspace that fails to draw leaves the tabs, and with them saving and closing, as they are. */
export class WorkspaceGuard extends Component<
  { readonly children: ReactNode },
  { readonly failed: boolean }
> {
  override state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  override render() {
    if (!this.state.failed) return this.props.children;
    return (
      <main className="vd-failed">
        <h2>This design can't be shown</h2>
        <p>Your work is safe: you can still save it with the tab's cross, or try to show it again.</p>
        <div>
          <Button onClick={() => openShellDialog("report")}>Report a problem</Button>
          <Button kind="primary" onClick={() => this.setState({ failed: false })}>
            Show it again
          </Button>
        </div>
      </main>
    );
  }
}
