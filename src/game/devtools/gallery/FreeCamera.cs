namespace Kestrum;

/// <summary>Flies where it looks: the keys for walking move it, the mouse with its right button turns it, Shift makes it fast.</summary>
public sealed class FreeCamera : Component, IEveryFrame
{
    const float Fast = 5;

    public float speed = 4, degreesPerPixel = 0.2f;

    public void EveryFrame(float seconds)
    {
        Input input = Stage.Input;
        if (input.IsHeld(Key.RightButton)) Transform.LocalAngles += new Vector3(-input.PointerMove.Y, input.PointerMove.X, 0) * degreesPerPixel;
        Vector3 way = Transform.Right * Along(Key.D, Key.A) + Transform.Forward * Along(Key.W, Key.S) + Vector3.UnitY * Along(Key.E, Key.Q);
        Transform.LocalPosition += way * (speed * seconds * (input.IsHeld(Key.LeftShift) ? Fast : 1));

        float Along(Key ahead, Key back) => (input.IsHeld(ahead) ? 1 : 0) - (input.IsHeld(back) ? 1 : 0);
    }
}
