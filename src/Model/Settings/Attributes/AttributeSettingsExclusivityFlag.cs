namespace Pavuro.Model;

/// <summary>Of the settings that share a flag only one can be had.</summary>
[Flags]
public enum AttributeSettingsExclusivityFlag
{
    None = 0,
    Dodge = 1 << 0,
    Jump = 1 << 1,
    Run = 1 << 2,
}
