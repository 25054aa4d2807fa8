namespace Kestrum;

/// <summary>Something that cars run over or push away.</summary>
public interface IPutUpAgain
{
    /// <summary>Where it stood, whoever looks. What nobody has touched stays as it is.</summary>
    void PutUpAgain();
}
