/*
 * Catches errors thrown while its children draw and puts a short message in their place, with a
 * way to report the problem and one to try again. The owner is told of the failure through
 * `onFail` and can prepare the next attempt in `onRetry`.
 */
import { Component, type ReactNode } from "react";
import { Button } from "../../kit/index.ts";
import { openShellDialog } from "../shell.ts";
import "./workspace-guard.css";

interface WorkspaceGuardProps {
  readonly children: ReactNode;
  readonly title: string;
  readonly text: string;
  readonly onFail?: () => void;
  readonly onRetry?: () => void;
}

/** A workspace or an app that fails to draw leaves the tabs, and with them saving and closing, as they are. */
export class WorkspaceGuard extends Component<WorkspaceGuardProps, { readonly failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  override componentDidCatch(): void {
    this.props.onFail?.();
  }

  override render() {
    const { children, title, text, onRetry } = this.props;
    if (!this.state.failed) return children;
    return (
      <main className="vd-failed">
        <h2>{title}</h2>
        <p>{text}</p>
        <div>
          <Button onClick={() => openShellDialog("report")}>Report a problem</Button>
          <Button
            kind="primary"
            onClick={() => {
              // This has to happen before the children draw again: a part whose fetch failed would
              // otherwise hand back the same rejected promise and fail at once.
              onRetry?.();
              this.setState({ failed: false });
            }}
          >
            Show it again
          </Button>
        </div>
      </main>
    );
  }
}
