namespace Pavuro.Client.World;

/// <summary>The layers of what is selected: cameras show it in another way.</summary>
public static class SelectionLayers
{
    static readonly (LayerFlags Normal, LayerFlags Selected)[] selectionLayers =
    [
        (LayerFlags.Default, LayerFlags.CamRotateTarget),
        (LayerFlags.Logic, LayerFlags.LogicSelected),
        (LayerFlags.Player, LayerFlags.PlayerSelected),
    ];

    /// <summary>Moves an object and all below between their normal layers and those that show them as selected.</summary>
    public static void SetLayerRecursively(Transform transform, bool select)
    {
        foreach (var (normal, selected) in selectionLayers)
        {
            var (from, to) = select ? (normal, selected) : (selected, normal);
            if (transform.Object.Layer != LayerOf(from))
                continue;
            transform.Object.Layer = LayerOf(to);
            break;
        }
        foreach (var child in transform.Object.Children)
            SetLayerRecursively(child.Transform, select);

        static int LayerOf(LayerFlags layer) => BitOperations.TrailingZeroCount((int)layer);
    }
}
