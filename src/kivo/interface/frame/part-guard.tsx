import { Component, type ReactNode } from "react";
import { Button } from "../../../kit/index.ts";
import "./part-guard.css";

interface PartGuardProps {
  /** "The timeline" */
  readonly name: string;
  readonly children: ReactNode;
}

/** A page or panel that can't draw what is in the project fails alone: the others go on, and so does saving. */
export class PartGuard extends Component<PartGuardProps, { readonly failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  override render() {
    const { name, children } = this.props;
    if (!this.state.failed) return children;
    return (
      <section className="kv-failed" role="alert">
        <p>
          {name} can't be shown. Your project is safe: you can save it, take back the last step, and try
          again.
        </p>
        <Button onClick={() => this.setState({ failed: false })}>Show it again</Button>
      </section>
    );
  }
}
