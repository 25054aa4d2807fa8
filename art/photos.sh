#!/usr/bin/env bash
# Photographs the game for its own menus: the faces of those who talk, and what lies behind the start and the loading screens.
#   art/photos.sh              all; art/photos.sh benno harbor   only these
set -euo pipefail
cd "$(dirname "$0")/.."
scene=content/scenes/photo.jsonc
work=$(mktemp -d)
trap 'rm -rf "$scene" "$work"' EXIT
wanted=" $* "

photo() { # name, size, folder, how ImageMagick finishes it; the scene comes from the input
  cat > "$scene"
  [ "$wanted" = "  " ] || [[ $wanted = *" $1 "* ]] || return 0
  ./play --scene photo --shot "$work/$1.png" --frames 30 --quality 3 --size "$2" --data "$work/saves" > "$work/log" || { cat "$work/log"; exit 1; }
  convert "$work/$1.png" $4 "content/ui/$3/$1.jpg"
}

face() { # name, color of the wall, height of the camera
  photo "$1" 640x400 portraits "-gravity center -crop 400x400+0+0 +repage -quality 88" <<JSON
{
  "+sky": { "Sky": { "picture": "models/sky_day" } },
  "+sun": { "angles": [32, 30, 0], "SunLight": { "color": "#fff0dc", "brightness": 3.3, "shadowRange": 14 } },
  "+wall": { "position": [0, 0, 7], "use": "models/garage_door/roller door", "MeshView": { "materials": [{ "color": "$2", "roughness": 1 }] } },
  "+person": { "position": [0, 0, 5], "angles": [0, 196, 0], "use": "models/person_$1", "Animator": "figures/person" },
  "+eye": { "position": [0, $3, 3.4], "Camera": { "fieldOfView": 19 } }
}
JSON
}

face benno "#1f4a44" 1.60
face brack "#3a3350" 1.58
face hollin "#5a3a24" 1.73
face ilka "#6a4a12" 1.54
face lunt "#24405a" 1.53
face moll "#3a4048" 1.72
face pell "#1f3f5a" 1.57
face timm "#5a2c24" 1.46

car() { # name, model, color
  photo "$1" 1280x720 cars "-crop 967x484+86+177 +repage -resize 860x -quality 88" <<JSON
{
  "+yard": { "use": "world/yard", "/sun": { "angles": [15, 140, 0] }, "/roller door": { "active": false } },
  "+car": { "use": "models/car_$2", "position": [619.3, 6.17, 433.6], "angles": [0, 12, 0], "CarMaker": { "carId": "$1", "paint": "$3" } },
  "+eye": { "position": [616.2, 7.3, 440.4], "angles": [3, 157, 0], "Camera": { "fieldOfView": 36 } }
}
JSON
}

car turnip pickup "#8B5A78"
car parson estate "#1D1F24"

photo boathouse 1920x1080 backdrops "-quality 86" <<JSON
{
  "+yard": { "use": "world/yard", "/sun": { "angles": [15, 140, 0] }, "/roller door": { "active": false } },
  "+car": { "use": "models/car_saloon", "position": [619.3, 6.17, 433.6], "angles": [0, 12, 0], "CarMaker": { "carId": "clerk", "paint": "#CDBB95" } },
  "+eye": { "position": [616.4, 7, 440.2], "angles": [-5, 157, 0], "Camera": { "fieldOfView": 44 } }
}
JSON
photo workshop 1920x1080 backdrops "-quality 86" <<JSON
{
  "+yard": { "use": "world/yard", "/sun": { "angles": [22, 150, 0] }, "/roller door": { "active": false } },
  "+car": { "use": "models/car_saloon", "position": [620, 6.2, 420], "CarMaker": { "carId": "clerk", "paint": "#CDBB95" }, "/hood": { "angles": [304, 0, 0] } },
  "+eye": { "position": [622.5, 8, 423.6], "angles": [16, 224, 0], "Camera": { "fieldOfView": 50 } }
}
JSON
photo harbor 1920x1080 backdrops "-quality 86" <<JSON
{ "+town": { "use": "world/harbor" }, "+eye": { "position": [478, 8, 70], "angles": [1, 27, 0], "Camera": { "fieldOfView": 50 } } }
JSON
