export { hypot as default } from '#core/math/distance';
