using Pavuro.Server;

// Builds the world that the first start of every server opens with. Run it from the top of the repository.
WorldFile.Save(SmallIsland.Create(), "assets/worlds/sample.world");
