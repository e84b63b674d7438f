// Clothes and things to wear, drawn to fit the "Toon Head" figures (768 wide, neck at (384, 600)).
// A figure goes on below what that set draws, so that its lower edge is never seen.

export const ink = '#2c1f36';
/**
 * Torso and sleeves run down to this y. It lies below the default area of portrait, which ends at
 * 1200, and within the view of armature, which ends at 1250.
 */
const hem = 1240;
/**
 * It names no fill, so an open curve needs fill none or SVG fills it black. A tag that uses it
 * cannot set stroke, width, join or cap again, since XML refuses a repeated attribute.
 */
const line = `stroke="${ink}" stroke-width="2.6" stroke-linejoin="round" stroke-linecap="round"`;
/**
 * A transparent film that deepens whatever colour lies under it, so it has to be drawn after the
 * part it shades. It has no stroke, which leaves the outline alone.
 */
const shade = 'fill="#1b1030" fill-opacity="0.2"';
const lit = 'fill="#fff" fill-opacity="0.16"';

/** Shoulders and body; broad moves the shoulders out. */
export function torso(fill, broad = 0) {
    // Left and right shoulder mirror each other about x 384, because 167 and 601 add up to 768.
    // With broad 10 they become 157 and 611, and the hem corners 91 and 677.
    const [l, r] = [167 - broad, 601 + broad];
    // The neck points stay put for every value of broad, so collars drawn at fixed places still
    // meet them. The hanten looks for the text H313C276 in this path to cut its front down to
    // (384, 800); if those characters change, the replacement finds nothing and the straight neck
    // stays, without an error.
    return `<path d="M${l} 724C${l - 44} 782 ${l - 52} 892 ${l - 54} 940L${l - 66} ${hem}H${r + 66}L${r + 54} 940C${r + 52} 892 ${r + 44} 782 ${r} 724C560 668 492 640 455 628H313C276 640 208 668 ${l} 724Z" fill="${fill}" ${line}/>`;
}

/** Where the sleeves part from the body. */
export function sleeves(broad = 0) {
    // The first path strokes the seams, the second fills a wedge beside each, from a point at y
    // 846 to 26 units at the left hem (210 to 236). Broad should match the value given to torso,
    // as the overcoat does with 10 and the jersey with 14, or the seams drift from the shoulders.
    return `<path d="M${214 - broad} 846C${204 - broad} 940 ${206 - broad} 1080 ${210 - broad} ${hem}M${554 + broad} 846C${564 + broad} 940 ${562 + broad} 1080 ${558 + broad} ${hem}" fill="none" ${line}/>
        <path d="M${214 - broad} 846C${204 - broad} 940 ${206 - broad} 1080 ${210 - broad} ${hem}H${236 - broad}C${226 - broad} 1080 ${222 - broad} 940 ${214 - broad} 846ZM${554 + broad} 846C${564 + broad} 940 ${562 + broad} 1080 ${558 + broad} ${hem}H${534 + broad}C${546 + broad} 1080 ${550 + broad} 940 ${554 + broad} 846Z" ${shade}/>`;
}

/**
 * Size is the radius. The glint sits a fixed 3 units up and to the left, but its own radius
 * follows the size: 3 for a button of 10, 1.5 for one of 5.
 */
function button(x, y, fill, size = 10) {
    return `<circle cx="${x}" cy="${y}" r="${size}" fill="${fill}" ${line}/><circle cx="${x - 3}" cy="${y - 3}" r="${size * 0.3}" fill="#fff" opacity="0.7"/>`;
}

/** Mira for the office: a navy jacket over a white blouse, with the lamp-yellow scarf she hopes nobody notices. */
export const office = `
    <path d="M302 636L258 704L336 840L346 700ZM466 636L510 704L432 840L422 700Z" fill="#27335f"/>
    <path d="M298 634L384 812L470 634L446 606L384 660L322 606Z" fill="#fffaf0" ${line}/>
    <path d="M384 700V${hem}H300L290 700Z" fill="#fffaf0"/><path d="M384 700V${hem}H468L478 700Z" fill="#efe6ea"/>
    <path d="M384 716V${hem}" ${line}/>${button(384, 780, '#fff', 5)}${button(384, 850, '#fff', 5)}${button(384, 920, '#fff', 5)}
    <path d="M167 724C123 782 115 892 113 940L101 ${hem}H346C336 1060 344 940 340 860C330 780 312 700 304 630C276 640 208 668 167 724Z" fill="url(#cloth)" ${line}/>
    <path d="M601 724C645 782 653 892 655 940L667 ${hem}H422C432 1060 424 940 428 860C438 780 456 700 464 630C492 640 560 668 601 724Z" fill="url(#cloth)" ${line}/>
    <path d="M304 628C286 646 272 664 266 690L300 716L286 742L342 872C334 780 316 700 304 628Z" fill="url(#cloth)" ${line}/><path d="M304 628C286 646 272 664 266 690L300 716L286 742L342 872C334 780 316 700 304 628Z" ${lit}/>
    <path d="M464 628C482 646 496 664 502 690L468 716L482 742L426 872C434 780 452 700 464 628Z" fill="url(#cloth)" ${line}/><path d="M464 628C482 646 496 664 502 690L468 716L482 742L426 872C434 780 452 700 464 628Z" ${shade}/>
    ${sleeves()}
    <path d="M492 842h70v14h-70z" ${shade}/><path d="M494 838h66" ${line}/>
    <path d="M310 606C300 640 340 668 384 668C428 668 468 640 458 606C440 634 412 644 384 644C356 644 328 634 310 606Z" fill="#f0b64f" ${line}/>
    <path d="M396 660C414 700 416 740 408 784L378 772C386 736 384 698 372 664Z" fill="#f0b64f" ${line}/><path d="M396 660C414 700 416 740 408 784L396 779C402 740 398 700 384 666Z" ${shade}/>
    <path d="M379 773l-2 13m9 -10l-1 13m9 -9l-1 13m8 -9l-1 12" ${line} fill="none"/>`;

/** Bunting's overcoat, buttoned as the rules say, with the badge of the Office. */
export const overcoat = `
    ${torso('url(#cloth)', 10)}
    <path d="M302 632L384 800L466 632L446 600L384 652L322 600Z" fill="#fffaf0" ${line}/>
    <path d="M366 672H402L410 692L396 712L410 800L384 842L358 800L372 712L358 692Z" fill="#8a3f58" ${line}/><path d="M372 712H396M364 760l42 -20M366 792l42 -20" fill="none" stroke="#f0b64f" stroke-width="5"/>
    <path d="M300 622C270 644 244 664 232 688L272 724L252 756L372 900L384 836C352 780 318 700 300 622Z" fill="url(#coat)" ${line}/><path d="M300 622C270 644 244 664 232 688L272 724L252 756L372 900L384 836C352 780 318 700 300 622Z" ${lit}/>
    <path d="M468 622C498 644 524 664 536 688L496 724L516 756L396 900L384 836C416 780 450 700 468 622Z" fill="url(#coat)" ${line}/><path d="M468 622C498 644 524 664 536 688L496 724L516 756L396 900L384 836C416 780 450 700 468 622Z" ${shade}/>
    <path d="M384 880V${hem}" fill="none" ${line}/>${[936, 1030, 1124].map(y => button(350, y, '#f0b64f', 11) + button(418, y, '#f0b64f', 11)).join('')}
    ${sleeves(10)}
    <circle cx="520" cy="812" r="25" fill="#f0b64f" ${line}/><path d="M511 826H529L526 804H514ZM509 801H531M520 790V798" fill="#fff4d8" ${line}/>`;

/** A raincoat with its hood down. */
export function raincoat(broad = 0) {
    // Later pieces cover earlier ones, so the order matters. Broad reaches the body, the sleeves
    // and the light on the left shoulder; hood, buttons and pockets keep their places about the
    // middle. The gradient called coat has to be defined by the drawing this goes into.
    return `${torso('url(#coat)', broad)}
        <path d="M306 622C250 640 236 676 262 708C300 752 344 770 384 772C424 770 468 752 506 708C532 676 518 640 462 622C474 662 430 690 384 690C338 690 294 662 306 622Z" fill="url(#coat)" ${line}/>
        <path d="M262 708C300 752 344 770 384 772C424 770 468 752 506 708C500 740 440 790 384 792C328 790 268 740 262 708Z" ${shade}/>
        <path d="M306 622C294 662 338 690 384 690C430 690 474 662 462 622C470 680 430 712 384 712C338 712 298 680 306 622Z" ${shade}/>
        <path d="M384 772V${hem}M402 774V${hem}" fill="none" ${line}/><path d="M384 774H402V${hem}H384Z" ${shade}/>
        ${button(393, 832, '#fff4d8', 9)}${button(393, 930, '#fff4d8', 9)}${button(393, 1028, '#fff4d8', 9)}
        ${sleeves(broad)}
        <path d="M${200 - broad} 712C${172 - broad} 742 ${158 - broad} 790 ${152 - broad} 846C${140 - broad} 790 ${150 - broad} 740 ${176 - broad} 716Z" ${lit}/>
        <path d="M268 930h74v16h-74zM440 930h74v16h-74z" ${shade}/><path d="M266 928h78M438 928h78" ${line}/>`;
}

/** A keeper's jersey: thick wool with ribs at the collar, darned at the left elbow. */
export const jersey = `${torso('url(#cloth)', 14)}
    ${[...Array(9)].map((_, i) => `<path d="M${262 + i * 30} 700C${258 + i * 31} 860 ${256 + i * 31} 1040 ${254 + i * 32} ${hem}" fill="none" stroke="#fff" stroke-opacity="0.09" stroke-width="9" stroke-dasharray="13 9"/>`).join('')}
    <path d="M296 588C286 640 300 668 320 676C360 694 408 694 448 676C468 668 482 640 472 588C452 616 420 630 384 630C348 630 316 616 296 588Z" fill="url(#cloth)" ${line}/>
    <path d="M320 676C360 694 408 694 448 676C456 672 464 662 469 650C420 676 348 676 299 650C304 662 312 672 320 676Z" ${shade}/>
    ${[...Array(11)].map((_, i) => `<path d="M${312 + i * 14.4} ${626 + 16 * Math.sin(Math.PI * i / 10)}l${(i - 5) * -0.8} 34" fill="none" ${line} stroke-opacity="0.35"/>`).join('')}
    ${sleeves(14)}`;

/** Chiyo's quilted hanten, indigo with white waves, over everything she owns that is warm. */
export const hanten = `
    <path d="M300 630L384 800L468 630L446 600L384 650L322 600Z" fill="#e9dfe6" ${line}/>
    <path d="M330 660L384 770L438 660" fill="none" ${line} stroke-opacity="0.4"/>
    ${torso('url(#cloth)', 6).replace('H313C276', 'L384 800L313 628C276')}
    <g fill="none" stroke="#f2ecf5" stroke-opacity="0.55" stroke-width="5" stroke-linecap="round">${waves()}</g>
    <path d="M313 620L296 640L372 880V${hem}H396V880L472 640L455 620L384 812Z" fill="#241c3d" ${line}/>
    ${sleeves(6)}
    <path d="M372 900C352 884 336 890 338 906C340 922 358 920 384 908C410 920 428 922 430 906C432 890 416 884 396 900Z" fill="#d9604f" ${line}/><path d="M380 908C368 934 362 950 352 972M388 908C400 934 406 950 416 972" fill="none" stroke="#d9604f" stroke-width="9" stroke-linecap="round"/>`;

/**
 * Staggered double arcs for the hanten, which supplies their stroke and width from the group
 * around them. It must remain a function declaration, because hanten calls it further up while the
 * module loads, when a const would not be ready.
 */
function waves() {
    let d = '';
    // Nine rows 54 apart put the baselines from y 770 to 1202, so the last one still sits above
    // the hem at 1240.
    for (let row = 0; row < 9; row++) {
        // Odd rows start half a step further right, at 185 in place of 152, so their waves sit
        // over the gaps of the rows beside them.
        for (let x = 152 + (row % 2) * 33; x < 620; x += 66) {
            const y = 770 + row * 54;
            // The first test keeps a lane free along the front, where the collar bands and the bow
            // are drawn. Of an even row it drops x 350 and 416 but keeps 284 and 482; of an odd
            // row it drops 383.
            if (Math.abs(x - 384) < 60 || y < 690 + Math.abs(x - 384) * 0.34) continue;
            // Both arcs share the centre (x, y), and the sweep flag 1 bends them upwards. The
            // outer one is 44 wide in a step of 66, which leaves 22 clear between neighbours.
            d += `<path d="M${x - 22} ${y}a22 22 0 0 1 44 0M${x - 11} ${y}a11 11 0 0 1 22 0"/>`;
        }
    }
    return d;
}

/** A life jacket that goes over anything. */
export const lifejacket = `
    <path d="M262 664C238 760 236 880 240 1010H360V760L306 640Z" fill="url(#safety)" ${line}/><path d="M506 664C530 760 532 880 528 1010H408V760L462 640Z" fill="url(#safety)" ${line}/>
    <path d="M246 800H360M408 800H522M242 900H360M408 900H526" fill="none" ${line}/>
    <path d="M243 826H360V848H242ZM408 826H525L526 848H408Z" fill="#fff4d8" ${line}/>
    <path d="M340 930H428V956H340Z" fill="#3c2a4a" ${line}/><rect x="366" y="922" width="36" height="42" rx="7" fill="#c9c3d6" ${line}/>
    <path d="M360 760V1010H346V760ZM408 760V1010H420V760Z" ${shade}/>`;

/** A keeper's cap; its badge is a small brass lamp. */
export const cap = `
    <path d="M186 246C176 168 262 96 384 94C506 96 592 168 582 246C560 262 470 250 384 250C298 250 208 262 186 246Z" fill="url(#cap)" ${line}/>
    <path d="M186 246C180 190 224 140 290 114C240 152 220 200 222 250C206 251 194 250 186 246Z" ${lit}/>
    <path d="M204 240C260 226 508 226 564 240L570 288C510 268 258 268 198 288Z" fill="#1c1a33" ${line}/>
    <path d="M198 288C258 266 510 266 570 288C590 306 570 330 540 322C450 296 318 296 228 322C198 330 178 306 198 288Z" fill="#2a2745" ${line}/>
    <path d="M214 294C290 274 478 274 554 294C560 300 556 304 548 302C470 284 298 284 220 302C212 304 208 300 214 294Z" fill="#fff" fill-opacity="0.14"/>
    <circle cx="384" cy="212" r="29" fill="#f0b64f" ${line}/><path d="M374 228H394L391 204H377ZM372 204H396M384 192V200" fill="#fff4d8" ${line}/>`;

/** A sou'wester, for weather that is taken personally. */
export const souwester = `
    <path d="M212 276C186 168 268 102 384 100C500 102 582 168 556 276Z" fill="url(#coat)" ${line}/>
    <path d="M212 276C200 206 226 146 296 118C254 166 244 220 254 274Z" ${lit}/>
    <path d="M384 100C396 150 396 210 390 262" fill="none" ${line} stroke-opacity="0.35"/>
    <path d="M112 398C126 300 250 246 384 246C518 246 642 300 656 398C600 330 500 296 384 296C268 296 168 330 112 398Z" fill="url(#coat)" ${line}/>
    <path d="M112 398C168 330 268 296 384 296C500 296 600 330 656 398C590 346 500 312 384 312C268 312 178 346 112 398Z" ${shade}/>
    <path d="M150 350C186 296 290 262 384 262C478 262 582 296 618 350" fill="none" stroke="#fff" stroke-opacity="0.28" stroke-width="4" stroke-dasharray="10 8"/>`;

/** A bowler hat, brushed on both sides. */
export const bowler = `
    <path d="M214 262C196 130 274 66 384 64C494 66 572 130 554 262Z" fill="url(#cap)" ${line}/>
    <path d="M214 262C202 170 242 104 312 80C262 126 244 190 250 256Z" ${lit}/>
    <path d="M211 214C280 196 488 196 557 214L556 262H212Z" fill="#8a3f58" ${line}/>
    <path d="M144 268C150 238 214 252 250 246C330 234 438 234 518 246C554 252 618 238 624 268C626 296 580 306 540 300C440 284 328 284 228 300C188 306 142 296 144 268Z" fill="url(#cap)" ${line}/>
    <path d="M164 270C240 262 300 250 384 250C468 250 528 262 604 270" fill="none" stroke="#fff" stroke-opacity="0.25" stroke-width="5" stroke-linecap="round"/>`;

/**
 * The lenses have radius 55 about x 307 and 461, so the bridge runs from 362 to 406 and the side
 * pieces start at 252 and 516, right on the rims. Change a centre or the radius and those ends
 * must move too. The height, 408, is that of the eyes joint in armature.
 */
export const glasses = `
    <g fill="#dff2ff" fill-opacity="0.14" stroke="#6b3f2a" stroke-width="7"><circle cx="307" cy="408" r="55"/><circle cx="461" cy="408" r="55"/><path d="M362 398Q384 384 406 398M252 398L208 386M516 398L560 386" fill="none" stroke-linecap="round"/></g>
    <path d="M272 378Q284 362 304 360M426 378Q438 362 458 360" stroke="#fff" stroke-width="7" stroke-linecap="round" fill="none" opacity="0.75"/>`;

/**
 * Mirrored about x 384. The fill of none on the group matters, as each open curve would otherwise
 * be filled in; the low opacity lets the skin tint the lines.
 */
export const wrinkles = `<g fill="none" stroke="#5b2f2a" stroke-opacity="0.32" stroke-width="3.4" stroke-linecap="round">
    <path d="M322 486Q306 504 310 528M446 486Q462 504 458 528"/><path d="M262 446Q280 456 300 454M506 446Q488 456 468 454"/><path d="M350 320Q384 312 418 320M358 302Q384 296 410 302"/></g>`;

/** Cheeks: warm by nature, green at sea, wet in the rain. */
export const cheeks = {
    warm: face('#e8705f', 0.32),
    green: `${face('#5fae6a', 0.6)}<radialGradient id="queasy"><stop offset="0" stop-color="#6fb56e" stop-opacity="0.55"/><stop offset="1" stop-color="#6fb56e" stop-opacity="0"/></radialGradient><ellipse cx="384" cy="548" rx="128" ry="42" fill="url(#queasy)"/>`,
    wet: `${face('#e8705f', 0.3)}<g fill="#cfeaff" stroke="#7aa6d6" stroke-width="1.6" opacity="0.9">${[[262, 350], [498, 330], [292, 500], [470, 520], [344, 300], [520, 440], [420, 560]].map(([x, y]) => `<path d="M${x} ${y}q-9 17 0 21q9 -4 0 -21Z"/>`).join('')}</g>`,
};

/**
 * Returns the gradient together with the shapes that use it, so each text can stand by itself. All
 * variants use the id cheek, so one drawing should hold only one of them. Being a declaration, it
 * can be called by cheeks above it.
 */
function face(colour, strength) {
    const soft = side => `<ellipse cx="${384 + side * 112}" cy="470" rx="42" ry="26" fill="url(#cheek)"/>`;
    // Both stops have the same colour and only the opacity falls to 0, so the edge melts into the
    // skin. The gradient is measured by the box of each shape, which lets one definition serve
    // both ellipses, at x 272 and 496.
    return `<radialGradient id="cheek"><stop offset="0" stop-color="${colour}" stop-opacity="${strength}"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient>${soft(-1)}${soft(1)}`;
}
