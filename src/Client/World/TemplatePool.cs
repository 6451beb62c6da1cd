namespace Pavuro.Client.World;

/// <summary>
/// What the game copies and applies by reference: templates, materials and effects, filled in where the content is declared. So far
/// only the pools; the templates of world objects belong here too and are being added.
/// </summary>
public sealed partial class TemplatePool : Component
{
    public static TemplatePool Instance { get; private set; } = null!;

    public EnumPoolManager EnumPoolManager { get; set; } = null!;

    protected override void OnCreate() => Instance = this;
}
