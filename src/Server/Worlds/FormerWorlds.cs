namespace Pavuro.Server;

/// <summary>
/// Digests of the included worlds from before the server stored which version it had written. Old data folders can contain any of them.
/// Nothing is added here anymore.
/// </summary>
static class FormerWorlds
{
    public static readonly HashSet<string> Digests =
    [
        "5ecbf8f3dad382fe", "5c6cf5b00387e787", "e04e2e861dcd14fe", "de4d588e79c96149", "4a6d3dfad85feb1d", "40d23c08695bbb5c",
        "83e27652e143a45f", "d5fab55bfef7e8df", "52332eb52b16b8d1", "bb044250b8fa1d37", "63c8a407b91d64f6", "7dce37f2886a29c4",
        "9cdb11a960759a32", "b6f2f672a218bd6e", "c2e1aa91f2b77125", "8f8b2401d8ae8294", "5e1af974c3b4a3e3", "fc28f796fa856f92",
        "8ff5e4301d526164", "dc22e34c409a8d3d", "7387787fd9e39f76", "36f660e13f54d82c", "802accdda69fb1b8", "57f9c56f18837dc7",
        "ff0d78f59035a3e2", "6b4014a991f52181", "32166ed2ef8526f1", "1aa8cfbe5f0dc719", "c9799533e4f46267", "235648ea5b38c836",
        "9c947a19bbcdd9d7", "1f0dc0a1b1a6f6d5", "b36ea20267626b7a", "75a65f757f8dc03f", "acc2808dfb85484b", "5c91028325fd74ec",
        "0f53a867bbba4cb6", "7c851e0bf5baa437", "b1732e922e9e3543", "e2d2e7656b9443dc", "553668b8b1c9b1c8", "82e9887eb0002c4e",
        "a3fdf93c7c9d3b20", "c387577d342f477f", "c636738ee3d4d2e8", "226fd43065061c28", "349590d553f75ffc", "037566d4ef20803d",
        "7ebcfedb70ad9014",
    ];
}
