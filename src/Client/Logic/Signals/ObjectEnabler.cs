using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Lays a breath of colour over the models that an enabler switches, if its builder wants that: where they will be is seen while they are gone.</summary>
public sealed class ObjectEnabler : Component
{
    const float AlphaWhenShown = 0.05f, AlphaWhenHidden = 0.15f;

    Material objectMaterial = null!;
    float currentAlpha;

    public QBObjectEnabler? WoObjectEnabler { get; set; }

    protected override void OnCreate() => objectMaterial = TemplatePool.Instance.ObjectHiddenMaterial.Copy();

    protected override void OnDestroy() => objectMaterial.Destroy();

    protected override void LateUpdate()
    {
        if (WoObjectEnabler is not { Logic: not null } enabler || !enabler.GetSetting<bool>("showOutline"))
            return;
        currentAlpha = Numbers.Lerp(currentAlpha, enabler.InputState ? AlphaWhenShown : AlphaWhenHidden, Math.Clamp(Time.Delta, 0, 1));
        objectMaterial.Color = objectMaterial.Color.WithAlpha(currentAlpha);
        foreach (var link in enabler.ObjectLinkRefs)
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(link.ObjectWOID) is QBCubeModelInstance { IsVisibleSet: true } model)
                foreach (var (_, instance) in model.ChunkInstances)
                    if (instance.Filter.Mesh.OrNone() is { } mesh)
                        Graphics.DrawMesh(mesh, instance.SceneObject.Transform.LocalToWorld, objectMaterial);
    }
}
