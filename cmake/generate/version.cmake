file(CONFIGURE OUTPUT ${GENERATED_DIR}/app_version.h
     CONTENT "#pragma once\n\ninline constexpr const char* kAppVersion = \"${PROJECT_VERSION}\";\n")
