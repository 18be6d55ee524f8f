boot settle
play menu.play
armed hero.worn
deaths hero.deaths
experience hero.experience
to-altar go-to Altar
take-nothing press buttonWest
owned hero.items
end quit
