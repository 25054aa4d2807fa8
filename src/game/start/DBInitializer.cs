/*
 * Holds one instance of each table and, in LoadAllDb, hands those same instances to the GameWorld,
 * through which the other services reach them. GlobalGameInit calls it before it opens the saves,
 * since later steps look up cars and sounds in the world.
 */
namespace Kestrum;

/// <summary>All tables of the game in one place, so that each is there before anybody asks.</summary>
public sealed class DBInitializer : Component
{
    public SceneDB sceneDb = new();
    public GameConfig config = new();
    public CarsDB cars = new();
    public UnlockableCarsDB unlockableCarsDB = new();
    public CarPartList carPartsToSetUninstalled = new();
    public AvatarsDB avatars = new();
    public UIDB ui = new();
    public AudioClipsDB clips = new();
    public VinylsDB vinyls = new();
    public CarMusicDB music = new();
    public RepairOrdersConfig repairOrders = new();

    public void LoadAllDb(GameWorld world)
    {
        // Both are cached before the world is given them, so whoever reaches them through it comes
        // after that.
        cars.CacheToDict();
        vinyls.CacheToDict();
        world.sceneDb = sceneDb;
        world.gameConfig = config;
        world.carsDb = cars;
        world.unlockableCarsDb = unlockableCarsDB;
        world.carPartList = carPartsToSetUninstalled;
        world.avatarsDb = avatars;
        world.uiDb = ui;
        world.audioClipsDb = clips;
        world.vinylsDb = vinyls;
        world.musicDb = music;
        world.repairOrdersCfg = repairOrders;
    }
}
