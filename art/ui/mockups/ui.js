/* Turns the short markup of the mock-ups into sprites, tints, icons and buttons.

   <ui-box s="sprite" c="colour" at="x y w h" n="node name">   a picture or a group
   <ui-btn k="go|ad|pay|calm|cloth|close|off" at= n=>text</ui-btn>   a button
   (coin) in a text becomes the icon                            */
const ask = new XMLHttpRequest();
ask.open("GET", "../sprites.json", false);
ask.send();
const DATA = JSON.parse(ask.responseText);
const SPRITES = Object.fromEntries(DATA.sprites.map(s => [s.name, s]));
const EDGE = .40;  // the dark edge of tinted sprites, and the outline of the text on them

const hex = c => DATA.colours[c] || c;
const parts = c => [1, 3, 5].map(i => parseInt(hex(c).substr(i, 2), 16));

function tint(colour) {
  const id = "tint-" + hex(colour).slice(1);
  if (!document.getElementById(id)) {
    const [r, g, b] = parts(colour).map(v => v / 255);
    document.body.insertAdjacentHTML("beforeend", `<svg width="0" height="0" style="position:absolute"><filter id="${id}" x="0" y="0" width="1" height="1" color-interpolation-filters="sRGB">
      <feColorMatrix values="${r} 0 0 0 0 0 ${g} 0 0 0 0 0 ${b} 0 0 0 0 0 1 0"/></filter></svg>`);
  }
  return `url(#${id})`;
}

function paint(node) {
  const sprite = SPRITES[node.getAttribute("s")], colour = node.getAttribute("c");
  if (!sprite) throw Error("no sprite " + node.getAttribute("s"));
  const back = document.createElement("ui-bg"), file = `url(../sprites/${sprite.name}.png)`;
  if (sprite.border) {
    const [l, t, r, b] = sprite.border, d = DATA.density;
    back.style.border = "0 solid";
    back.style.borderImage = `${file} ${t * d} ${r * d} ${b * d} ${l * d} fill / ${t}px ${r}px ${b}px ${l}px stretch`;
  } else back.style.background = `${file} center / ${node.hasAttribute("fit") ? "contain" : "100% 100%"} no-repeat`;
  if (colour && colour !== "white") back.style.filter = tint(colour);
  if (colour) node.style.setProperty("--edge", "#" + parts(colour).map(v => Math.round(v * EDGE).toString(16).padStart(2, "0")).join(""));
  if (node.hasAttribute("a")) back.style.opacity = node.getAttribute("a");
  if (node.hasAttribute("fill")) back.style.clipPath = `inset(0 ${100 - 100 * node.getAttribute("fill")}% 0 0)`;
  if (node.hasAttribute("turn")) back.style.transform = `rotate(${node.getAttribute("turn")}deg)`;
  node.prepend(back);
}

function tags(node) {
  const walker = document.createTreeWalker(node, NodeFilter.SHOW_TEXT), found = [];
  while (walker.nextNode()) if (/\(\w+\)/.test(walker.currentNode.data) && walker.currentNode.parentNode.tagName !== "SCRIPT") found.push(walker.currentNode);
  for (const text of found) {
    text.parentNode.dataset.text = (text.parentNode.dataset.text || "") + text.data;
    const span = document.createElement("span");
    span.innerHTML = text.data.replace(/\((\w+)\) ?/g, (all, tag) => DATA.tags[tag] ? `<img class="tag" src="../sprites/${DATA.tags[tag]}.png">` : all);
    text.replaceWith(...span.childNodes);
  }
}

document.addEventListener("DOMContentLoaded", () => {
  for (const node of document.querySelectorAll("ui-btn")) {
    node.setAttribute("s", node.getAttribute("s") || "ui_btn");
    node.setAttribute("c", node.getAttribute("k"));
    if (node.getAttribute("k") !== "cloth") node.classList.add("line");
  }
  for (const node of document.querySelectorAll("[at]")) {
    const [x, y, w, h] = node.getAttribute("at").split(" ");
    Object.assign(node.style, { position: "absolute", left: x + "px", top: y + "px" }, w && { width: w + "px" }, h && { height: h + "px" });
  }
  document.querySelectorAll("[s]").forEach(paint);
  tags(document.body);
  if (location.hash === "#list") document.fonts.ready.then(list);
});

/* Turns the page into a list of everything on it, in drawing order: what stands where, in canvas units. */
function list() {
  const rows = [], put = (node, more) => {
    const box = node.getBoundingClientRect(), name = node.getAttribute && node.getAttribute("n");
    rows.push(JSON.stringify({ ...(name && { name }), ...more, at: [box.x, box.y, box.width, box.height].map(Math.round) }));
  };
  for (const node of document.body.querySelectorAll("*")) {
    if (node.closest("svg, script, style, ui-bg") || node.matches(".tag")) continue;
    const get = key => node.getAttribute(key), style = getComputedStyle(node);
    if (get("s")) put(node, { sprite: get("s"), ...(get("c") && { colour: get("c") }), ...(get("a") && { alpha: +get("a") }), ...(get("fill") && { fill: +get("fill") }), ...(get("turn") && { turn: +get("turn") }) });
    else if (node.tagName === "IMG") put(node, { sprite: get("src").split("/").pop().slice(0, -4) });
    else if (get("n")) put(node, {});
    const text = [...node.childNodes].filter(n => n.nodeType === 3).map(n => n.data).join(" ").trim();
    if (text || node.dataset.text) {
      const range = document.createRange();
      range.selectNodeContents(node);
      put(range, { text: (node.dataset.text || text).replace(/\s+/g, " ").trim(), size: parseInt(style.fontSize), weight: +style.fontWeight, colour: "#" + style.color.match(/\d+/g).slice(0, 3).map(v => (+v).toString(16).padStart(2, "0")).join(""), ...(node.closest(".line") && { edge: getComputedStyle(node).getPropertyValue("--edge").trim() || "#3a3d4d" }) });
    }
  }
  document.documentElement.innerHTML = "<pre>[\n" + rows.map(r => "  " + r).join(",\n").replace(/&/g, "&amp;").replace(/</g, "&lt;") + "\n]</pre>";
}

/* pieces that many panels share */
const write = text => document.write(text);
const icon = (name, size, more = "") => `<img src="../sprites/${name}.png" width="${size}" height="${size}" ${more}>`;

const counter = (name, sprite, value, width, x, y) =>
  `<ui-box s="ui_pill" c="ink" a=".78" at="${x} ${y} ${width} 52" n="${name}" class="row">${icon(sprite, 60, 'style="margin:0 4px 0 -8px"')}<span class="t30 white">${value}</span></ui-box>`;

const counters = (coins = "12.4K", gems = "385", tickets = "3", x = 24, y = 24) =>
  counter("m_ItemCoins", "Icon_Coin", coins, 176, x + 8, y) + counter("m_ItemGems", "Icon_Gem", gems, 150, x + 204, y) + counter("m_ItemTickets", "Icon_AdTicket", tickets, 114, x + 374, y);

const close = (at, name = "m_BtnClose") => `<ui-btn k="close" at="${at} 88 88" n="${name}" style="padding:0 0 7px">${icon("ui_x", 52)}</ui-btn>`;

/* dims what lies behind and opens a board with a title */
const dialog = (title, x, y, w, h, inner, colour = "sea", band = Math.max(400, 150 + title.length * 27)) => `<ui-box s="ui_white" c="ink" a=".62" at="0 0 720 1280"></ui-box>
  <ui-box s="ui_shadow" a=".6" at="${x - 28} ${y - 16} ${w + 56} ${h + 64}"></ui-box>
  <ui-box s="ui_panel" at="${x} ${y} ${w} ${h}" n="m_Bg">${inner}
    <ui-box s="ui_ribbon" c="${colour}" at="${w / 2 - band / 2} -44 ${band} 96" class="mid line t46" style="padding-bottom:14px">${title}</ui-box>
    ${close(`${w - 66} -30`)}
  </ui-box>`;

/* buttons of the main screen: a plain sticker opens a menu, a coloured chip offers something */
const caption = text => text && `<ui-box s="ui_pill" c="ink" class="mid t22 white" style="position:absolute;left:50%;top:66px;transform:translateX(-50%);height:30px;padding:0 10px;white-space:nowrap">${text}</ui-box>`;
const dot = (text, x = 62, y = -8) => text ? `<ui-box s="ui_badge" at="${x} ${y} 36 36" class="mid t22 white">${text === true ? "" : text}</ui-box>` : "";
const menu = (name, sprite, x, y, badge) => `<ui-box at="${x} ${y} 92 92" n="${name}">${icon(sprite, 92)}${dot(badge)}</ui-box>`;
const chip = (name, sprite, x, y, colour, text = "", badge) => `<ui-box s="ui_btn" c="${colour}" at="${x} ${y} 88 88" n="${name}" class="mid" style="padding-bottom:7px">${icon(sprite, 68)}${caption(text)}${dot(badge)}</ui-box>`;

const level = (n, share) => `<div class="row" style="position:absolute;left:18px;top:86px" n="m_GameLevel">${icon("Icon_Exp", 76, 'style="position:relative;z-index:2"')}
  <span class="line t26" style="--edge:#9a5a00;position:absolute;z-index:3;left:0;width:76px;text-align:center" n="m_TxtLv">${n}</span><div style="margin-left:-24px">${bar(190, 36, share, "gold")}</div></div>`;

/* a bubble with its tail at the point x y */
const bubble = (name, x, y, w, h, inner, colour = "white") => `<div n="${name}" style="position:absolute;left:${x - w / 2}px;top:${y - h - 20}px;width:${w}px;height:${h}px">
  <ui-box s="ui_bubble" c="${colour}" class="mid" style="width:${w}px;height:${h}px;gap:6px;padding-bottom:6px">${inner}</ui-box>
  <ui-box s="ui_tail" c="${colour}" at="${w / 2 - 20} ${h - 4} 40 27"></ui-box></div>`;

const bar = (w, h, share, colour, inner = "", name = "m_ImgFill") => `<ui-box s="ui_pill" c="ink" class="mid" style="width:${w}px;height:${h}px">
  <ui-box s="ui_fill" c="${colour}" fill="${share}" at="4 4 ${w - 8} ${h - 8}" n="${name}"></ui-box><span class="line" style="position:relative">${inner}</span></ui-box>`;

/* a full-screen page: sea above, sailcloth below */
const page = (title, inner, top = 176) => `<ui-box s="ui_white" c="cream" at="0 0 720 1280"></ui-box>
  <ui-box s="ui_wave" c="foam" at="0 ${top + 8} 720 40"></ui-box><ui-box s="ui_white" c="sea" at="0 0 720 ${top}"></ui-box><ui-box s="ui_wave" c="sea" at="0 ${top - 1} 720 34"></ui-box>
  ${counters()}${close("612 14")}
  ${title && `<div class="mid line t46" style="--edge:#134152;position:absolute;left:0;top:94px;width:720px;height:80px">${title}</div>`}${inner}`;

const pill = (text, colour, more = "") => `<ui-box s="ui_pill" c="${colour}" class="mid t22 white" style="height:34px;padding:0 13px;white-space:nowrap;${more}">${text}</ui-box>`;

/* the tide at the bottom of a page, with the button that matters there */
const foot = inner => `<ui-box s="ui_wave" c="foam" turn="180" at="0 1106 720 40"></ui-box><ui-box s="ui_wave" c="sea" turn="180" at="0 1120 720 34"></ui-box><ui-box s="ui_white" c="sea" at="0 1152 720 128"></ui-box>${inner}`;
