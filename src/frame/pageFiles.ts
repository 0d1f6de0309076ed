import type { Component } from 'vue'
import login from '@/pages/login/login.vue'
import { LOGIN_PAGE } from '@/routes'

// A page's file begins with a small letter, its own parts with a capital.
const files = {
  ...import.meta.glob<Component>(['../pages/**/[a-z]*.vue', '!../pages/gallery/**', '!**/login.vue'], {
    import: 'default',
  }),
  ...(import.meta.env.MODE === 'demo' &&
    import.meta.glob<Component>('../pages/gallery/gallery.vue', { import: 'default' })),
}

/** The login page comes with the app: logging out must work without a line. */
export const loadPageFile = async (path: string) => (path === LOGIN_PAGE ? login : files[`..${path}.vue`]?.())
