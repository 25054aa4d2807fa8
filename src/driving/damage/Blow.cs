namespace Kestrum;

/// <summary>
/// A crash lasts for some steps. The first touch may take only a little of the push, such as that of a bumper that meets the
/// foot of a wall, so all of it is added up from there.
/// </summary>
sealed class Blow
{
    const float Lasts = 0.05f; // seconds
    const float Rebounds = 1.1f; // sheet metal hardly throws back

    Collider? other;
    float age;

    public Bounds Touched { get; private set; }
    public float Impulse { get; private set; }

    public bool IsBy(Collider one) => other == one;
    public bool IsOver(float seconds) => other != null && (age += seconds) >= Lasts;

    public void Begin(Collider by) => (other, age, Impulse) = (by, 0, 0);
    public void End() => (other, Impulse) = (null, 0);

    public void Add(Contact contact, Quorv_CarController car)
    {
        if (!IsBy(contact.Other) || contact.Points.Length == 0) return;
        // Thin things are pushed out to both sides at once, which sums up to far more than the car has brought.
        float most = car.RB.Mass * contact.RelativeVelocity.Length() * Rebounds, before = Impulse;
        Impulse = MathF.Min(before + contact.Impulse, MathF.Max(most, before));
        if (before < Impulse - before) Touched = Feeler.Touched(contact, car.Object, car.VisibleRoot.Transform);
    }
}
