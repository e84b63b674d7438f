// Small helpers for drawing scenery as SVG text.

/** Random numbers that are the same each time a picture is drawn. */
export function dice(seed) {
    let state = seed * 2654435761 >>> 0 || 1;
    const next = () => {
        state ^= state << 13; state >>>= 0;
        state ^= state >>> 17;
        state ^= state << 5; state >>>= 0;
        return state / 4294967296;
    };
    for (let i = 0; i < 8; i++) next();
    return (low = 0, high = 1) => low + (high - low) * next();
}

export function times(count, item) {
    return Array.from({ length: count }, (_, i) => item(i)).join('');
}

let made = 0;

/** A gradient from stops such as [0, '#fff', 0.5]; returns its definition and the paint that names it. */
export function gradient(stops, { x1 = 0, y1 = 0, x2 = 0, y2 = 1, units = 'objectBoundingBox' } = {}) {
    const id = `g${made++}`;
    return {
        paint: `url(#${id})`,
        svg: `<linearGradient id="${id}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}" gradientUnits="${units}">${list(stops)}</linearGradient>`,
    };
}

export function radial(stops, { cx = 0.5, cy = 0.5, r = 0.5, units = 'objectBoundingBox' } = {}) {
    const id = `g${made++}`;
    return {
        paint: `url(#${id})`,
        svg: `<radialGradient id="${id}" cx="${cx}" cy="${cy}" r="${r}" gradientUnits="${units}">${list(stops)}</radialGradient>`,
    };
}

/** Content drawn soft. */
export function blur(amount, content, extra = '') {
    const id = `b${made++}`;
    return `<filter id="${id}" x="-60%" y="-60%" width="220%" height="220%"><feGaussianBlur stdDeviation="${amount}"/></filter><g filter="url(#${id})" ${extra}>${content}</g>`;
}

/** Content that shows only inside a shape. */
export function clip(shape, content) {
    const id = `c${made++}`;
    return `<clipPath id="${id}">${shape}</clipPath><g clip-path="url(#${id})">${content}</g>`;
}

/** Content that shows as strongly as the mask is bright. */
export function mask(shade, content) {
    const id = `m${made++}`;
    return `<mask id="${id}" maskUnits="userSpaceOnUse" x="-4000" y="-4000" width="9000" height="9000">${shade}</mask><g mask="url(#${id})">${content}</g>`;
}

/** A smooth line through points, for a path's "d". */
export function smooth(points, closed = false) {
    const at = i => closed ? points[(i + points.length) % points.length] : points[Math.min(points.length - 1, Math.max(0, i))];
    let d = `M${fix(at(0))}`;
    for (let i = 0; i < points.length - (closed ? 0 : 1); i++) {
        const [a, b, c, e] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
        d += `C${fix([b[0] + (c[0] - a[0]) / 6, b[1] + (c[1] - a[1]) / 6])} ${fix([c[0] - (e[0] - b[0]) / 6, c[1] - (e[1] - b[1]) / 6])} ${fix(c)}`;
    }
    return closed ? `${d}Z` : d;
}

export function mix(from, to, part) {
    const [a, b] = [from, to].map(c => [1, 3, 5].map(i => parseInt(c.slice(i, i + 2), 16)));
    return `#${a.map((v, i) => Math.round(v + (b[i] - v) * part).toString(16).padStart(2, '0')).join('')}`;
}

function list(stops) {
    return stops.map(([at, colour, opacity = 1]) => `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`).join('');
}

function fix([x, y]) {
    return `${x.toFixed(1)} ${y.toFixed(1)}`;
}
