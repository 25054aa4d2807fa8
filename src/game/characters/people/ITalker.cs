namespace Kestrum;

/// <summary>Knows what somebody has to say. Without one, he only nods.</summary>
public interface ITalker
{
    /// <summary>What he would talk about now.</summary>
    void Choose();
    void Begin();
}
