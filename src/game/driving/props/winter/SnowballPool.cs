/*
 * Keeps idle snowballs and bursts in two queues and lends them out. Of finds the pool of the stage
 * or spawns it, and OnCreated fills the queues. The Get methods take a living one or make a new
 * one, and the Return methods switch it off and queue it again. Snowball and BrokenSnowball return
 * themselves through the pool given to them by SetPool.
 */
namespace Kestrum;

/// <summary>Snowballs are thrown by the dozen; the same few go round.</summary>
public sealed class SnowballPool : Component
{
    readonly Queue<Snowball> _snowballs = new(16);
    readonly Queue<BrokenSnowball> _brokenSnowballs = new(16);

    public Template snowball = null!, brokenSnowball = null!;
    /// <summary>
    /// Only the stock at the start, no limit: with 10 balls and two piles of five out, the next one
    /// asked for is made new and joins the queue when it returns.
    /// </summary>
    public int snowballCount = 10, brokenCount = 10;

    /// <summary>Of this scene; it comes with the first ball.</summary>
    public static SnowballPool Of(Stage stage, Template pool) => stage.Scenes.FindFirst<SnowballPool>() ?? pool.Spawn<SnowballPool>()!;

    protected override void OnCreated()
    {
        for (int i = 0; i < snowballCount; i++) _snowballs.Enqueue(Make());
        for (int i = 0; i < brokenCount; i++) _brokenSnowballs.Enqueue(MakeBroken());
    }

    public Snowball GetSnowball(Vector3 pos, Quaternion rot)
    {
        Snowball ball = TakeLiving(_snowballs) ?? Make();
        // Frees the ball from its last use; kinematic, it then stays at the height where it is put
        // instead of falling.
        ball.prop.LetGo();
        ball.prop.SetKinematic();
        ball.Transform.SetPose(pos, rot);
        ball.Object.Active = true;
        return ball;
    }

    /// <summary>
    /// Comes back placed but still inactive; BrokenSnowball.Activate switches it on.
    /// </summary>
    public BrokenSnowball GetBrokenSnowball(Vector3 pos, Quaternion rot)
    {
        BrokenSnowball burst = TakeLiving(_brokenSnowballs) ?? MakeBroken();
        burst.Transform.SetPose(pos, rot);
        return burst;
    }

    /// <summary>One that lies here already stays here once.</summary>
    public void ReturnSnowball(Snowball ball)
    {
        // Queued twice, one ball would be handed out to two places at once.
        if (_snowballs.Contains(ball)) return;
        ball.Object.Active = false;
        ball.Object.SetParent(Object);
        _snowballs.Enqueue(ball);
    }

    public void ReturnBrokenSnowball(BrokenSnowball burst)
    {
        if (_brokenSnowballs.Contains(burst)) return;
        burst.Object.Active = false;
        _brokenSnowballs.Enqueue(burst);
    }

    // What was in somebody's hand may have gone with him.
    static T? TakeLiving<T>(Queue<T> idle) where T : Component
    {
        // Dead ones are dropped on the way; null means the queue is used up, and the caller makes
        // a new one.
        while (idle.TryDequeue(out T? item))
            if (item.IsAlive()) return item;
        return null;
    }

    Snowball Make()
    {
        Snowball made = snowball.Spawn<Snowball>(Object)!;
        made.SetPool(this);
        made.Object.Active = false;
        return made;
    }

    BrokenSnowball MakeBroken()
    {
        BrokenSnowball made = brokenSnowball.Spawn<BrokenSnowball>(Object)!;
        made.SetPool(this);
        made.Object.Active = false;
        return made;
    }
}
