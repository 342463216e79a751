import { createRoot } from "react-dom/client";
import "../kit/tokens.css";
import "./page.css";

createRoot(document.getElementById("root")!).render(<h1>Vemble</h1>);
