namespace engine {
class Design;
}

void RegisterBackendTesters(engine::Design& design);
void RegisterConfigPanels(engine::Design& design);
void RegisterRenderTool(engine::Design& design);
void RegisterSeasonPanel(engine::Design& design);

void RegisterAdminTools(engine::Design& design) {
    RegisterBackendTesters(design);
    RegisterConfigPanels(design);
    RegisterRenderTool(design);
    RegisterSeasonPanel(design);
}
