namespace Kestrum;

/// <summary>A sound that knows by itself how it is played.</summary>
public class LoopSound : SoundID
{
    [Authored] protected bool _loop;

    public virtual PlayingSound? Play() => SoundManager.Inst?.Play(this, _loop);
}
