"""Measures in which cars on the platform differ. A car script sets its own before it imports `car_body`."""
import sys

import shapes

shapes.DETAIL = 0.45 if "--low" in sys.argv else 1.0

REAR_AXLE = 1.27
REAR_SEAT = 0.86  # middle of its cushion
FUEL_TANK = 1.75
SILENCER = (1.80, 0.36)  # middle and length of the last one
PIPES, PIPE = 1, 1.0  # ends of the exhaust, side by side, and how thick they are

# Wheels, front and rear.
TRACK = {"f": 0.725, "r": 0.725}  # from the middle of the car to that of a wheel
ARCHES = {"f": 0.77, "r": 0.77}  # how far out the wheel houses reach
RIM, TYRE = 0.196, 0.195  # where the tyre sits on the rim, and its width
BRAKES, CALIPERS = 1.0, "metal_cast"  # size of the brakes, colour of their calipers

# The driver's place.
EYES = 1.135
DASHBOARD = 0.0  # how much lower than usual it stands, with the steering wheel

# Extras on the floor behind the seats.
SPEAKERS = (0.02, 1.665, 0.382)
AMPLIFIER = (-0.02, 1.895, 0.382)
NITRO = (0.500, 1.77, 0.470)
