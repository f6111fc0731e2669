/** Line drawings on a grid of 24 × 24. Programs name them in SetIcon. */
const icons = {
  // Answers
  ok: "M12 2.5a9.5 9.5 0 1 0 0 19 9.5 9.5 0 0 0 0-19M7.5 12.5l3 3 6-7",
  notice: "M12 2.5a9.5 9.5 0 1 0 0 19 9.5 9.5 0 0 0 0-19M12 11v6M12 7.4v.1",
  warning: "M12 3.5 2.5 20h19zM12 10v4.5M12 17.2v.1",
  refused: "M12 2.5a9.5 9.5 0 1 0 0 19 9.5 9.5 0 0 0 0-19M8.5 8.5l7 7M15.5 8.5l-7 7",
  // Things
  barcode: "M3 8V5h3M18 5h3v3M21 16v3h-3M6 19H3v-3M7 9v6M10.5 9v6M13.5 9v6M17 9v6",
  keyboard: "M3 6h18v12H3zM7 10h.1M12 10h.1M17 10h.1M8 14h8",
  window: "M4 3h16v18H4zM12 3v18M12 9H4M15 11v3",
  user: "M12 4a4 4 0 1 0 0 8 4 4 0 0 0 0-8M4.5 20.5c.8-3.5 3.7-5 7.5-5s6.7 1.5 7.5 5",
  document: "M6 3h8l5 5v13H6zM14 3v5h5M9.5 13h6M9.5 17h6",
  picture: "M3 5h18v14H3zM3 16l5-5 5 5M12 15l3-3 6 6M16 8.5h.1",
  calendar: "M4 6h16v14H4zM4 10.5h16M8.5 3.5v4M15.5 3.5v4",
  table: "M3 5h18v14H3zM3 10h18M9 10v9",
  columns: "M3 5h18v14H3zM9 5v14M15 5v14",
  splitLevel: "M3 5h18v14H3zM12 5v14",
  splitUpright: "M3 5h18v14H3zM3 12h18",
  lorry:
    "M4.5 17H2V6h12v11H9.5M14 9h4.5l3.5 4.5V17h-2.5M14 17h.5M7 14.5a2.5 2.5 0 1 0 0 5 2.5 2.5 0 0 0 0-5M17 14.5a2.5 2.5 0 1 0 0 5 2.5 2.5 0 0 0 0-5",
  // What buttons do
  settings: "M4 7h9M17 7h3M4 17h3M11 17h9M15 4.5v5M9 14.5v5",
  logOut: "M10 4H5v16h5M10 12h10M16 8l4 4-4 4",
  add: "M12 5v14M5 12h14",
  remove: "M4 7h16M9 7V4h6v3M6 7l1 13h10l1-13M10 11v5M14 11v5",
  save: "M5 12.5l4.5 4.5L19 7",
  clear: "M6 6l12 12M18 6L6 18",
  refresh: "M20 12a8 8 0 1 1-2.6-5.9L20 8.5M20 3.5v5h-5",
  upload: "M12 16V4M7.5 8.5 12 4l4.5 4.5M4 15v5h16v-5",
  edit: "M4 20l1-4.5L16.5 4 20 7.5 8.5 19zM14 6.5l3.5 3.5",
  down: "M6 9l6 6 6-6",
  ascending: "M12 19V5M6.5 10.5 12 5l5.5 5.5",
  descending: "M12 5v14M6.5 13.5 12 19l5.5-5.5",
};

export type IconName = keyof typeof icons;

export function icon(name: IconName): SVGSVGElement {
  const svg = document.createElementNS("http://www.w3.org/2000/svg", "svg");
  svg.setAttribute("viewBox", "0 0 24 24");
  svg.setAttribute("class", "icon");
  svg.setAttribute("aria-hidden", "true");
  const path = document.createElementNS("http://www.w3.org/2000/svg", "path");
  path.setAttribute("d", icons[name]);
  svg.append(path);
  return svg;
}

/** The icon that the server names, if any: to be spread among an element's children. */
export function iconIfAny(name: string | undefined): SVGSVGElement[] {
  return name && name in icons ? [icon(name as IconName)] : [];
}
