"""Measures in which short and long cars on the platform differ. A car script sets its own before it imports `car_body`."""

REAR_AXLE = 1.27
REAR_SEAT = 0.86  # middle of its cushion
FUEL_TANK = 1.75
SILENCER = (1.80, 0.36)  # middle and length of the last one

# Extras on the floor behind the seats.
SPEAKERS = (0.02, 1.665, 0.382)
AMPLIFIER = (-0.02, 1.895, 0.382)
NITRO = (0.500, 1.77, 0.470)
