boot settle
play menu.play
seed seed 7
to-sword go-to Xiphos
take-sword press buttonWest
to-potion go-to HealPotion
take-potion press buttonWest
armed hero.worn
open-bag ui.key I
close-bag ui.click Inventory/closeButton
open-again ui.key I
back-out ui.key Escape
strong hero.god on
to-grove go-to Grove
boar fight Boar
mortal hero.god off
wounded hero.health 20
drink press dpad/up
healed hero.health
rich hero.gold 40
camp teleport Camp
weak hero.health 1
fall go-to Campfire
back hero.deaths
poor hero.gold
failing teleport Troy
safe hero.god on
gate teleport Gate
hanging go-to CopperRing
end quit
