using Pavuro.Client.World;

namespace Pavuro.Content;

sealed class ItemsContent : AreaContent
{
    internal override void FillPool(TemplatePool pool, bool touch)
    {
        pool.EnumPoolManager.Pools.AddRange(PooledEffects.All());
        ItemTemplates.Fill(pool);
    }

    internal override void FillPlay(PlayModeScreens screens) => ItemScreens.AddTo(screens);
}
