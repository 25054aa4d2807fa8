using System.Reflection;

namespace Kestrum;

/// <summary>The numbers that a subject is tuned by. They stand in the content and nowhere else, so none may be missing there.</summary>
public abstract class Config : Asset, IChecked
{
    public virtual void Check(Complaints complaints)
    {
        foreach (FieldInfo field in GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
            if (field.GetValue(this) is 0 or 0f)
                complaints.Add(char.ToLowerInvariant(field.Name[0]) + field.Name[1..], $"{GetType().Name} needs a number for '{field.Name}'");
    }
}
