// The picture of a user, round. Its place gives it a size.
import type { ComponentProps } from 'react';
import css from './Avatar.module.css';
import { Picture } from './Picture.tsx';

export const Avatar = ({ className = '', ...props }: ComponentProps<typeof Picture>) => (
  <Picture className={`${css.avatar} ${className}`} {...props} />
);
