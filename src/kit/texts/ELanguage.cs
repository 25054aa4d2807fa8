namespace Kestrum;

/// <summary>Saved as a number; the names are those of the folders with the texts.</summary>
public enum ELanguage
{
    English, Russian, Polish, French, German, Korean, Italian, Portuguese, Hindi, Filipino, Indonesian, Spanish, Turkish, Urdu, Vietnamese,
}
