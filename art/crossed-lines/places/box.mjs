// The telephone box on Farrow quay. The telephone itself hangs in it as an object of the stage.
import { gradient, mix, radial, times } from '../../lib/draw.mjs';

/**
 * The hour touches the box in one place, the bright edge of the foot plate, which mixes in
 * hour.rim; the rest keeps its colours at any hour. scenes.mjs gives this picture an area from y
 * 250 to 1180, and the shadow on the ground already reaches 1171, so there is little room to move
 * the foot down.
 */
export function box(hour) {
    const iron = gradient([[0, '#5f9a92'], [0.25, '#3f7a78'], [1, '#1d3f4a']], { x2: 1, y2: 0 });
    const roof = gradient([[0, '#6aa79c'], [1, '#234a55']]);
    const back = gradient([[0, '#ffe6ae'], [0.45, '#e5a868'], [1, '#7a4f52']]);
    const warm = radial([[0, '#ffdf9a', 0.6], [0.4, '#ffc06a', 0.22], [1, '#ffc06a', 0]]);
    // The iron and the glass are placed from these four edges, but the glow and the shadow
    // (centred on 190, halfway between left and right), the notice, the shelf and the sign over
    // the door hold literal coordinates as well. Moving an edge means moving those by hand.
    const [left, right, top, foot] = [42, 338, 372, 1150];
    const pane = (x, y, w, h) => `<path d="M${x} ${y}h${w}v${h}h${-w}Z" fill="#fff3cf" opacity="0.13"/><path d="M${x + 5} ${y + h - 8}L${x + w - 8} ${y + 8}" stroke="#fff" stroke-width="3" opacity="0.16"/>`;
    // Later shapes cover earlier ones: glow, back wall, notice and shelf lie under the glass, and
    // the iron comes over its edges. Panes and crossbars share a step of 172. The first pane spans
    // y 432 to 582, the next bar 590 to 600 and the next pane starts at 604, so a new step has to
    // go into both loops.
    return `${iron.svg}${roof.svg}${back.svg}${warm.svg}
        <ellipse cx="190" cy="760" rx="330" ry="470" fill="${warm.paint}"/>
        <ellipse cx="190" cy="${foot + 4}" rx="190" ry="17" fill="#050914" opacity="0.55"/>
        <rect x="${left}" y="${top}" width="${right - left}" height="${foot - top}" fill="${back.paint}"/>
        <path d="M${left + 60} ${top + 22}H${right - 60}V${foot - 26}H${left + 60}Z" fill="#fff0c6" opacity="0.25"/>
        <rect x="${left + 66}" y="832" width="62" height="86" rx="3" fill="#fffaf0" opacity="0.9" transform="rotate(-3 97 875)"/>${times(6, i => `<path d="M${left + 75} ${848 + 11 * i}h${i % 3 === 2 ? 22 : 42}" stroke="#8b7a8e" stroke-width="3" transform="rotate(-3 97 875)"/>`)}
        <path d="M${right - 140} 850h76v13h-76Z" fill="#8f5740"/><path d="M${right - 132} 850v-26h52v26" fill="#d9604f"/><path d="M${right - 132} 844h52" stroke="#fff4de" stroke-width="3"/>
        ${times(4, i => pane(left + 16, top + 60 + i * 172, 36, 150) + pane(right - 52, top + 60 + i * 172, 36, 150))}
        <path d="M${left - 6} ${top}H${left + 16}V${foot}H${left - 6}ZM${right - 16} ${top}H${right + 6}V${foot}H${right - 16}Z" fill="${iron.paint}"/>
        <path d="M${left + 50} ${top + 30}h10V${foot}h-10ZM${right - 60} ${top + 30}h10V${foot}h-10Z" fill="${iron.paint}"/>
        ${times(5, i => `<path d="M${left + 10} ${top + 46 + i * 172}h44v10h-44ZM${right - 54} ${top + 46 + i * 172}h44v10h-44Z" fill="${iron.paint}"/>`)}
        <path d="M${left - 12} ${foot - 34}H${right + 12}V${foot}H${left - 12}Z" fill="${iron.paint}"/><path d="M${left - 12} ${foot - 34}H${right + 12}" stroke="${mix('#8fc6ba', hour.rim, 0.2)}" stroke-width="4"/>
        <path d="M${left - 14} ${top - 50}H${right + 14}V${top + 12}H${left - 14}Z" fill="${iron.paint}"/><rect x="${left + 34}" y="${top - 40}" width="${right - left - 68}" height="40" rx="6" fill="#fff1c8"/>
        <path d="M158 ${top - 12}c-9 -16 73 -16 64 0l-15 2v-9q-17 -4 -34 0v9Z" fill="#2c1f36"/>
        <path d="M${left - 22} ${top - 48}C${left + 10} ${top - 92} ${right - 10} ${top - 92} ${right + 22} ${top - 48}Z" fill="${roof.paint}"/><path d="M${left - 18} ${top - 50}C${left + 14} ${top - 90} 150 ${top - 84} 190 ${top - 82}" stroke="#b9e2d2" stroke-width="4" fill="none" opacity="0.55"/>
        <path d="M${left - 22} ${top - 50}H${right + 22}v9H${left - 22}Z" fill="#1d3f4a"/>`;
}
