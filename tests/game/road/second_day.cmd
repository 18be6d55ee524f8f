boot settle
play menu.play
armed hero.worn
deaths hero.deaths
experience hero.experience
sword-is-gone go-to Xiphos
end quit
