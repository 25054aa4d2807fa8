namespace Kestrum;

/// <summary>Old cars have their days: he draws aside where there is room to get past him, stands there with all his lights blinking, and drives on.</summary>
public sealed partial class Quorv_AI
{
    const float LooksFor = 150, Row = 24, Roomy = 4, Better = 1; // metres
    const float Stopped = 3; // metres

    float standsFor, standsAt, standsAside;

    /// <summary>Seconds that he has stood so, in all.</summary>
    public float StoodAside { get; private set; }

    public bool IsBrokenDown => standsFor > 0;

    public void BreakDown(float seconds)
    {
        (float first, float widest) = (me.Along + 2 * CarLength + me.Speed * me.Speed / (2 * GentleBrakes), Roomy);
        for (float at = first; at < first + LooksFor && (line.IsClosed || at < line.Length); at += CarLength)
            if (MathF.Max(line.LeftRoom(at), line.RightRoom(at)) is var room && room > widest && IsStraight(at - Row / 2, Row))
                (widest, standsFor, standsAt, standsAside) = (room + Better, seconds, at, line.LeftRoom(at) > line.RightRoom(at) ? -room : room);
    }

    /// <summary>In m/s: what he may drive until he stands there.</summary>
    float SpeedOfBreakdown(float seconds)
    {
        if (!IsBrokenDown) return float.MaxValue;
        float free = line.Ahead(me.Along, standsAt);
        bool stands = free < Stopped && MathF.Abs(me.Speed) < Stands;
        if (stands) (standsFor, StoodAside, lostFor, tried, stood) = (standsFor - seconds, StoodAside + seconds, 0, 0, 0);
        car.LightsFlags.indicatorsAll = IsBrokenDown;
        return free < Stopped ? 0 : MathF.Sqrt(2 * GentleBrakes * (free - Stopped)) + Stands;
    }
}
