#!/usr/bin/env bash
# Photographs the game for its own menus: the faces of those who talk, and what lies behind the start and the loading screens.
#   art/photos.sh              all; art/photos.sh benno harbor order_07   only these
set -euo pipefail
cd "$(dirname "$0")/.."
scene=content/scenes/photo.jsonc
work=$(mktemp -d)
demo=demos/photo.txt
trap 'rm -rf "$scene" "$demo" "$work"' EXIT
wanted=" $* "

photo() { # name, size, folder, how ImageMagick finishes it; the scene comes from the input
  cat > "$scene"
  [ "$wanted" = "  " ] || [[ $wanted = *" $1 "* ]] || return 0
  ./play --scene photo --shot "$work/$1.png" --frames 30 --quality 3 --size "$2" --data "$work/saves" > "$work/log" || { cat "$work/log"; exit 1; }
  convert "$work/$1.png" $4 "content/ui/$3/$1.jpg"
}

# Portraits are taken five at a time, from so far away that each is seen from the front.
# Each line: name, who, color of the wall, height of the eyes, mood, how far the lids hang
faces() { # size; the lines come from the input
  local people=() i=0 line name who wall height mood lids
  while read -r line; do
    [ "$wanted" = "  " ] || [[ $wanted = *" ${line%% *} "* ]] || continue
    people+=("$line")
  done
  while [ $i -lt ${#people[@]} ]; do
    {
      echo '{ "+sky": { "Sky": { "picture": "models/sky_day" } }, "+sun": { "angles": [32, 28, 0], "SunLight": { "color": "#fff0dc", "brightness": 2.2, "shadowRange": 20 } },'
      for n in 0 1 2 3 4; do
        read -r name who wall height mood lids <<< "${people[i + n]:-}"
        [ -n "$name" ] || continue
        x=$(awk "BEGIN { print ($n - 2) * 0.725 }") behind=$(awk "BEGIN { print ($n - 2) * 0.886 }") y=$(awk "BEGIN { print 1.6 - $height }")
        echo "\"+wall $n\": { \"position\": [$behind, -1, 11], \"scale\": [0.262, 2, 1], \"use\": \"models/garage_door/roller door\", \"MeshView\": { \"materials\": [{ \"color\": \"$wall\", \"roughness\": 1 }] } },"
        echo "\"+person $n\": { \"position\": [$x, $y, 9], \"angles\": [0, 202, 0], \"use\": \"$who\", \"Animator\": { \"motions\": \"figures/person\", \"parameters\": { \"proud\": 1 } }, \"Face\": { \"mood\": \"$mood\", \"heavyLids\": $lids, \"watches\": \"eye\", \"blinks\": false } },"
      done
      echo '"+eye": { "position": [0, 1.57, 0], "Camera": { "fieldOfView": 3.35 } } }'
    } > "$scene"
    ./play --scene photo --shot "$work/faces.png" --frames 40 --quality 3 --size 2800x406 --data "$work/saves" > "$work/log" || { cat "$work/log"; exit 1; }
    for n in 0 1 2 3 4; do
      read -r name _ <<< "${people[i + n]:-}"
      [ -n "$name" ] && convert "$work/faces.png" -gravity center -crop "400x400+$(((n - 2) * 558))+0" +repage -resize "$1x$1" -quality 87 "content/ui/portraits/$name.jpg"
    done
    i=$((i + 5))
  done
}

faces 400 <<LIST
benno models/person_benno #1f4a44 1.66 warm 0.10
brack models/person_brack #3a3350 1.62 calm 0.26
hollin models/person_hollin #5a3a24 1.80 calm 0.34
ilka models/person_ilka #6a4a12 1.59 warm 0.14
lunt models/person_lunt #24405a 1.51 warm 0.02
moll models/person_moll #3a4048 1.86 calm 0.40
pell models/person_pell #1f3f5a 1.53 calm 0.20
timm models/person_timm #5a2c24 1.50 warm 0.10
tibor models/person_tibor #4a4a2c 1.62 calm 0.20
greta models/person_greta #2c5a50 1.59 warm 0.10
jo models/person_jo #2c3c5a 1.61 cross 0.16
bo models/person_bo #5a2c2c 1.71 cross 0.16
pelle models/person_pelle #20283c 1.71 calm 0.50
ode models/person_ode #4a2430 1.63 warm 0.20
angler models/person_angler #3c4a30 1.62 calm 0.20
bather models/person_bather #2c5060 1.57 warm 0.15
clerk models/person_clerk #3c3c3c 1.69 calm 0.20
pupil models/person_pupil #5a4a2c 1.54 calm 0.15
docker models/person_docker #2c3c44 1.71 warm 0.20
widow models/person_widow #4a3040 1.43 cross 0.20
LIST

# Those the player can choose from for his profile
faces 256 <<LIST
01 people/street/docker #2c6a66 1.71 warm 0.05
02 people/street/pupil #a8803c 1.54 warm 0.05
03 people/street/fisher #8a4a3c 1.68 warm 0.05
04 people/street/bather_2 #3c5a7a 1.57 warm 0.05
05 people/street/angler #5a6a3c 1.62 warm 0.05
06 people/street/swimmer #7a4a5a 1.57 warm 0.05
07 people/street/student #3c4a6a 1.71 warm 0.05
08 people/street/mechanic #a86a3c 1.63 warm 0.05
09 people/street/teacher #4a7a6a 1.60 warm 0.05
10 people/street/clerk_2 #6a5a7a 1.69 warm 0.05
11 people/street/walker #3c6a8a 1.52 warm 0.05
12 people/street/widow #8a7a3c 1.43 warm 0.05
LIST

# Only what is painted on a car, in white: the game lays it over the photo in the player's own color.
paint() { # name, model
  local color hood
  [ "$wanted" = "  " ] || [[ $wanted = *" $1 "* ]] || return 0
  for color in FFFFFF 000000 bare; do
    hood=true
    if [ $color = bare ]; then hood=false; fi
    cat > "$scene" <<JSON
{
  "+sun": { "angles": [15, 140, 0], "SunLight": { "color": "#ffffff", "brightness": 1.5 } },
  "+car": { "use": "models/car_$2", "position": [619.3, 506.17, 433.6], "angles": [0, 12, 0], "CarMaker": { "carId": "$1", "paint": "#${color/bare/FFFFFF}" }, "/hood": { "active": $hood } },
  "+eye": { "position": [616.2, 7.3, 440.4], "angles": [3, 157, 0], "Camera": { "fieldOfView": 36 } }
}
JSON
    ./play --scene photo --shot "$work/$color.png" --frames 20 --quality 3 --size 1280x720 --data "$work/saves" > "$work/log" || { cat "$work/log"; exit 1; }
    convert "$work/$color.png" -crop 967x484+86+177 +repage -resize 430x "$work/$color.png"
  done
  convert "$work/FFFFFF.png" "$work/000000.png" -compose difference -composite -colorspace gray -level 3%,25% "$work/mask.png"
  convert "$work/FFFFFF.png" -colorspace gray -level 25%,105% "$work/mask.png" -alpha off -compose CopyOpacity -composite "content/ui/cars/paint/$1.png"
  # The hood is where something else shows without it.
  convert "$work/FFFFFF.png" "$work/bare.png" -compose difference -composite -colorspace gray -threshold 4% -morphology close disk:4 -morphology open disk:1.5 -blur 0x0.6 "$work/hood.png"
  convert "content/ui/cars/paint/$1.png" \( -clone 0 -alpha extract "$work/hood.png" -compose multiply -composite \) -alpha off -compose CopyOpacity -composite "content/ui/cars/paint/$1_hood.png"
}

# A CarMaker puts its car 500 m down, until somebody places it.
car() { # name, model, color, how metallic it is
  photo "$1" 1280x720 cars "-crop 967x484+86+177 +repage -resize 860x -quality 88" <<JSON
{
  "+yard": { "use": "world/yard", "/day/sun": { "angles": [15, 140, 0] }, "/roller door": { "active": false } },
  "+car": { "use": "models/car_$2", "position": [619.3, 506.17, 433.6], "angles": [0, 12, 0], "CarMaker": { "carId": "$1", "paint": "$3", "metallic": ${4:-0} } },
  "+eye": { "position": [616.2, 7.3, 440.4], "angles": [3, 157, 0], "Camera": { "fieldOfView": 36 } }
}
JSON
  paint "$1" "$2"
}

car clerk saloon "#CDBB95"
car pip hatch "#5C93A6"
car turnip pickup "#8B5A78"
car parson estate "#1D1F24"
car magpie coupe "#1E5F66" 0.6
car bailiff bailiff "#6A1F2C" 0.5
car nettle nettle "#3F7A3A" 0.3
car jackdaw roadster "#1F4F8F" 0.6
car shrike shrike "#A9643C" 0.75

# What the packs of the shop show, and the screens between two places.
photo boathouse 1920x1080 backdrops "-quality 86" <<JSON
{
  "+yard": { "use": "world/yard", "/day/sun": { "angles": [15, 140, 0] }, "/roller door": { "active": false } },
  "+shade of car": { "position": [619.3, 6.17, 433.6], "angles": [0, 12, 0], "SoftShade": { "size": [1.75, 4.2] } },
  "+car": { "use": "models/car_saloon", "position": [619.3, 506.17, 433.6], "angles": [0, 12, 0], "CarMaker": { "carId": "clerk", "paint": "#CDBB95" } },
  "+eye": { "position": [615.2, 7.4, 441.6], "angles": [-5, 155, 0], "Camera": { "fieldOfView": 50 } }
}
JSON
photo workshop 1920x1080 backdrops "-quality 86" <<JSON
{
  "+yard": { "use": "world/yard", "/day/sun": { "angles": [22, 130, 0] }, "/roller door": { "active": false } },
  "+car": { "use": "models/car_hatch", "position": [620, 506.2, 420], "CarMaker": { "carId": "pip", "paint": "#C7812F" }, "/hood": { "angles": [304, 0, 0] } },
  "+eye": { "position": [623.2, 7.8, 424.1], "angles": [8, 222, 0], "Camera": { "fieldOfView": 52 } }
}
JSON
photo bay 1920x1080 backdrops "-quality 86" <<JSON
{
  "+yard": { "use": "world/yard", "/day/sun": { "angles": [22, 130, 0] }, "/roller door": { "active": false } },
  "+car": { "use": "models/car_saloon", "position": [620, 506.2, 420], "CarMaker": { "carId": "clerk", "paint": "#A33A2A" }, "/hood": { "angles": [304, 0, 0] } },
  "+eye": { "position": [621.25, 7.95, 422.75], "angles": [44, 212, 0], "Camera": { "fieldOfView": 50 } }
}
JSON
photo harbor 1920x1080 backdrops "-quality 86" <<JSON
{
  "+town": { "use": "world/harbor", "/light": { "DayTimes": "after rain" } },
  "+shade of car": { "position": [500, 0.00, 58], "angles": [0, 80, 0], "SoftShade": { "size": [1.75, 4.2] } },
  "+car": { "use": "models/car_saloon", "position": [500, 500.0, 58], "angles": [0, 80, 0], "CarMaker": { "carId": "clerk", "paint": "#A33A2A" } },
  "+eye": { "position": [506.8, 1.3, 61.7], "angles": [5, 236, 0], "Camera": { "fieldOfView": 48 } }
}
JSON
photo coupe 1920x1080 backdrops "-quality 86" <<JSON
{
  "+town": { "use": "world/harbor", "/light": { "DayTimes": "after rain" } },
  "+shade of car": { "position": [632, 7.95, 337.4], "angles": [0, 70, 0], "SoftShade": { "size": [1.75, 4.2] } },
  "+car": { "use": "models/car_coupe", "position": [632, 507.95, 337.4], "angles": [0, 70, 0], "CarMaker": { "carId": "magpie", "paint": "#1E7F86", "metallic": 0.6 } },
  "+eye": { "position": [637.2, 9.05, 340.4], "angles": [5, 246, 0], "Camera": { "fieldOfView": 50 } }
}
JSON
photo saloon 1920x1080 backdrops "-quality 86" <<JSON
{
  "+pan": { "use": "world/pan", "/light": { "DayTimes": "dusk" } },
  "+shade of shrike": { "position": [400, -0.48, 150], "angles": [0, 90, 0], "SoftShade": { "size": [1.75, 4.2] } },
  "+shrike": { "use": "models/car_shrike", "position": [400, 499.52, 150], "angles": [0, 90, 0], "CarMaker": { "carId": "shrike", "paint": "#A9643C", "metallic": 0.75 } },
  "+shade of magpie": { "position": [396.4, -0.48, 152.8], "angles": [0, 90, 0], "SoftShade": { "size": [1.75, 4.2] } },
  "+magpie": { "use": "models/car_coupe", "position": [396.4, 499.52, 152.8], "angles": [0, 90, 0], "CarMaker": { "carId": "magpie", "paint": "#1E5F66", "metallic": 0.6 } },
  "+shade of bailiff": { "position": [396.4, -0.48, 147.2], "angles": [0, 90, 0], "SoftShade": { "size": [1.75, 4.2] } },
  "+bailiff": { "use": "models/car_bailiff", "position": [396.4, 499.52, 147.2], "angles": [0, 90, 0], "CarMaker": { "carId": "bailiff", "paint": "#6A1F2C", "metallic": 0.5 } },
  "+shade of jackdaw": { "position": [392.8, -0.48, 155.6], "angles": [0, 90, 0], "SoftShade": { "size": [1.75, 4.2] } },
  "+jackdaw": { "use": "models/car_roadster", "position": [392.8, 499.52, 155.6], "angles": [0, 90, 0], "CarMaker": { "carId": "jackdaw", "paint": "#C9C3B4", "metallic": 0.3 } },
  "+shade of nettle": { "position": [392.8, -0.48, 144.4], "angles": [0, 90, 0], "SoftShade": { "size": [1.75, 4.2] } },
  "+nettle": { "use": "models/car_nettle", "position": [392.8, 499.52, 144.4], "angles": [0, 90, 0], "CarMaker": { "carId": "nettle", "paint": "#3F7A3A", "metallic": 0.3 } },
  "+shade of clerk": { "position": [389.2, -0.48, 141.6], "angles": [0, 90, 0], "SoftShade": { "size": [1.75, 4.2] } },
  "+clerk": { "use": "models/car_saloon", "position": [389.2, 499.52, 141.6], "angles": [0, 90, 0], "CarMaker": { "carId": "clerk", "paint": "#E4D6B0" } },
  "+eye": { "position": [408.6, 1.6, 143.6], "angles": [5, 294, 0], "Camera": { "fieldOfView": 48 } }
}
JSON

# Customers' cars as they come, for the map of their jobs.
orders=()
for number in {1..12}; do
  name=$(printf order_%02d "$number")
  [ "$wanted" = "  " ] || [[ $wanted = *" $name "* ]] || continue
  orders+=("$name")
  [ -f "$demo" ] || printf 'for builders\nbegin in main_menu\n' > "$demo"
  printf 'cheat "order %s"\nexpect arrived\nwait 1\nlook at "roller door"\nphotographer at "1.75,1.5,4.15" looks at "0.05,0.55,0.6"\nwait 0.5\nshot %s\nphotographer leaves\n' "$number" "$name" >> "$demo"
done
if [ -f "$demo" ]; then
  ./play --demo photo --shots "$work" --draw-every 20 --quality 3 --size 1280x720 --data "$work/saves" > "$work/log" || { cat "$work/log"; exit 1; }
  for name in "${orders[@]}"; do convert "$work/$name.png" -crop 1280x622+0+60 +repage -resize 640x -quality 88 "content/ui/orders/cars/$name.jpg"; done
fi
