namespace Kestrum;

/// <summary>The models of strobe lights; the name is also that of the template.</summary>
public enum EStrobeType
{
    None,
    Strobe1, Strobe2, Strobe3, Strobe4, Strobe5, Strobe6, Strobe7, Strobe8, Strobe9, Strobe10,
    Strobe11, Strobe12, Strobe13, Strobe14, Strobe15, Strobe16, Strobe17, Strobe18, Strobe19, Strobe20,
}
