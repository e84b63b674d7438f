// What the two on the telephone wear. The measures are those of the other wardrobe.
import { times } from '../lib/draw.mjs';
import { ink, sleeves, torso } from '../last-lamp/wardrobe.mjs';

/**
 * The y at which the coat's front edge, the line down the shirt and the braces end; torso and
 * sleeves are not told of it. The exports are finished strings, put together while the module
 * loads, so this and the other constants have to stand above them. They paint with url(#wool),
 * url(#cloth), url(#shirt) and url(#cap), ids that nothing written out here defines: the drawing
 * that takes a garment in has to supply them.
 */
const hem = 1240;
/**
 * Carries stroke attributes and no fill, so open lines such as the coat's front edge add
 * fill="none"; without it SVG would fill the area between their points with black. A tag that
 * holds this cannot set another stroke or stroke-width, which is why the stitches and highlights
 * spell out their own attributes instead.
 */
const line = `stroke="${ink}" stroke-width="2.6" stroke-linejoin="round" stroke-linecap="round"`;
/**
 * A translucent fill to lay over a shape that is already painted. It darkens whatever cloth lies
 * below, so one value serves for each pattern, but it has to come later in the string than that
 * shape. The hood shows it: its shadow repeats the lower edge from 246 722 to 522 722 and closes
 * with a second curve further down.
 */
const shade = 'fill="#1b1030" fill-opacity="0.2"';
/**
 * The bright counterpart of the shade, with the same need to follow the shape it lies on. It
 * brings its own fill, so no other may stand in the tag. On the cap it repeats the upper edge of
 * the brim.
 */
const lit = 'fill="#fff" fill-opacity="0.16"';

/** A scarf that somebody knitted until the wool ran out. */
const scarf = `
    <path d="M292 604C276 640 300 690 384 694C468 690 492 640 476 604C450 640 420 652 384 652C348 652 318 640 292 604Z" fill="url(#wool)" ${line}/>
    <path d="M300 650C312 676 344 692 384 694C424 692 456 676 468 650C440 672 412 678 384 678C356 678 328 672 300 650Z" ${shade}/>
    <path d="M408 682C430 740 434 820 424 910L366 902C378 820 376 750 360 690Z" fill="url(#wool)" ${line}/>
    ${times(4, i => `<path d="M${370 + i * 1.5} ${728 + 44 * i}L${429 + (i > 1 ? -1 : 0)} ${736 + 44 * i}" stroke="#fff4de" stroke-width="13" opacity="0.85"/>`)}
    ${times(6, i => `<path d="M${369 + i * 10.4} ${903 + i * 1.3}l${i % 2 ? 1 : -2} 22" ${line}/>`)}`;

/** A duffel coat with its hood down: the whole of what Farrow could give to somebody who leaves. */
export const duffel = `
    ${torso('url(#cloth)', 8)}
    <path d="M300 616C236 634 214 684 246 722C290 768 340 790 384 792C428 790 478 768 522 722C554 684 532 634 468 616C478 668 432 700 384 700C336 700 290 668 300 616Z" fill="url(#cloth)" ${line}/>
    <path d="M246 722C290 768 340 790 384 792C428 790 478 768 522 722C514 760 440 814 384 816C328 814 254 760 246 722Z" ${shade}/>
    <path d="M384 792V${hem}M412 796V${hem}" fill="none" ${line}/><path d="M384 794H412V${hem}H384Z" ${shade}/>
    ${[850, 960, 1070].map(y => `<path d="M344 ${y}C360 ${y - 14} 376 ${y - 8} 398 ${y}M452 ${y}C436 ${y - 14} 420 ${y - 8} 398 ${y}" fill="none" stroke="#e7cfa6" stroke-width="6" stroke-linecap="round"/><rect x="374" y="${y - 8}" width="48" height="15" rx="7" fill="#b97b4a" ${line}/><path d="M382 ${y - 4}h24" stroke="#fff" stroke-width="3" opacity="0.4" stroke-linecap="round"/>`).join('')}
    ${sleeves(8)}
    <path d="M192 712C164 742 150 790 144 846C132 790 142 740 168 716Z" ${lit}/>
    <path d="M236 960h92v20h-92zM450 960h92v20h-92z" ${shade}/><path d="M234 958h96M448 958h96" ${line}/>
    ${scarf}`;

/** The Sunday shirt with braces and a bow tie, for somebody who wants to arrive well dressed. */
export const sunday = `
    ${torso('url(#shirt)', 0)}
    <path d="M384 690V${hem}" fill="none" ${line}/>${[770, 850, 930, 1010].map(y => `<circle cx="397" cy="${y}" r="5.5" fill="#fff" ${line}/>`).join('')}
    <path d="M262 640C250 760 246 960 250 ${hem}H288C284 960 288 760 306 634ZM506 640C518 760 522 960 518 ${hem}H480C484 960 480 760 462 634Z" fill="url(#wool)" ${line}/>
    <path d="M284 640C270 760 266 960 270 ${hem}M484 640C498 760 502 960 498 ${hem}" fill="none" stroke="#fff4de" stroke-width="5" stroke-dasharray="15 10"/>
    <rect x="248" y="850" width="44" height="32" rx="5" fill="#f0b64f" ${line}/><rect x="476" y="850" width="44" height="32" rx="5" fill="#f0b64f" ${line}/>
    ${sleeves(0)}
    <path d="M312 612L384 676L456 612L470 648L420 716L384 676L348 716L298 648Z" fill="#fffdf8" ${line}/>
    <path d="M384 690C352 656 314 660 310 690C312 724 350 724 384 700C418 724 456 724 458 690C454 660 416 656 384 690Z" fill="url(#cloth)" ${line}/><rect x="370" y="676" width="28" height="34" rx="9" fill="url(#cloth)" ${line}/><path d="M326 676q20 6 38 14M442 676q-20 6 -38 14" fill="none" stroke="#fff" stroke-opacity="0.35" stroke-width="4" stroke-linecap="round"/>`;

/** A knitted cap with a bobble that has been talked about. */
export const bobble = `
    <circle cx="384" cy="52" r="42" fill="#fff4de" ${line}/>${times(16, i => `<path d="M${(384 + 24 * Math.cos(i * 0.8)).toFixed(0)} ${(52 + 24 * Math.sin(i * 0.8)).toFixed(0)}l${(14 * Math.cos(i * 0.8 + 0.5)).toFixed(0)} ${(14 * Math.sin(i * 0.8 + 0.5)).toFixed(0)}" stroke="#c9b7a4" stroke-width="4" stroke-linecap="round"/>`)}
    <path d="M196 292C180 160 262 88 384 86C506 88 588 160 572 292C520 268 450 262 384 262C318 262 248 268 196 292Z" fill="url(#cap)" ${line}/>
    ${times(9, i => `<path d="M${216 + 42 * i} ${272 - 8 * Math.sin(Math.PI * i / 8)}C${236 + 37 * i} 190 ${290 + 23.5 * i} 110 ${364 + 5 * i} 92" fill="none" stroke="#fff" stroke-opacity="0.16" stroke-width="8" stroke-dasharray="12 8"/>`)}
    <path d="M182 300C184 254 250 232 384 232C518 232 584 254 586 300C590 330 572 336 552 328C496 306 440 300 384 300C328 300 272 306 216 328C196 336 178 330 182 300Z" fill="url(#cap)" ${line}/>
    <path d="M182 300C184 254 250 232 384 232C518 232 584 254 586 300C530 274 450 268 384 268C318 268 238 274 182 300Z" ${lit}/>
    ${times(19, i => `<path d="M${204 + 20 * i} ${(318 - 26 * Math.sin(Math.PI * i / 18)).toFixed(0)}v${-50 - (i > 2 && i < 16 ? 4 : -14)}" stroke="${ink}" stroke-opacity="0.3" stroke-width="3"/>`)}`;

/**
 * Five dots on each cheek, mirrored about x 384, the middle line of the figure: 262 has its
 * partner at 506, since both are 122 away, and at the same height of 452. Moving one means moving
 * its partner. The join with an empty string is needed because an array put straight into a
 * template would bring commas between the circles.
 */
export const freckles = `<g fill="#9a4a2c" opacity="0.5">${[[262, 452], [278, 462], [294, 450], [270, 474], [290, 476], [474, 450], [490, 462], [506, 452], [478, 476], [498, 474]].map(([x, y]) => `<circle cx="${x}" cy="${y}" r="3.6"/>`).join('')}</g>`;
