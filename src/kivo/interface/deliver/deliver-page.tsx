/** Presets, settings and the render */
export function DeliverPage() {
  return <main className="kv-deliver-page" />;
}
